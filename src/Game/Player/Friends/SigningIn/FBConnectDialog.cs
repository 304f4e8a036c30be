namespace Game;

/// <summary>Asks the player whether he wants to sign in. It stays at hand for as long as he has not.</summary>
public sealed class FBConnectDialog : DialogPanel
{
    public override bool CanUnload() => SocialScreenDialog.IsFBConnectedView();
}
