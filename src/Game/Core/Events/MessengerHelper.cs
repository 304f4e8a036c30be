namespace SharedCore;

/// <summary>Drops all listeners after each scene load. Only for scenes that share nothing with the ones before.</summary>
public class MessengerHelper : Component
{
    protected override void OnCreated() => World.Current.Scenes.Loaded += Cleanup;

    protected override void OnDestroyed() => World.Current.Scenes.Loaded -= Cleanup;

    private static void Cleanup(Scene scene) => Messenger.Cleanup();
}
