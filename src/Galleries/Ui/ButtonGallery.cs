namespace Game;

/// <summary>Sends the messages with which features lock buttons.</summary>
public sealed class ButtonGallery : Component
{
    private const string Read = "Gallery.Read";
    private const string Key = "gallery";

    [Required]
    private GenericTabButton tab;

    [Operation] public void Lock() => Messenger.Broadcast("Gallery.Lock", -1f);

    [Operation] public void Unlock() => Messenger.Broadcast("Gallery.Unlock");

    [Operation] public void Hold() => Messenger.Broadcast("Gallery.Hold", Key, 2f);

    [Operation] public void Release() => Messenger.Broadcast("Gallery.Release", Key);

    protected override void OnEnabled() => this.Hear(Read, OpenTab);

    private void OpenTab() => tab.SetButtonState(onOff: true, isGold: false);
}
