namespace Game;

/// <summary>Asks the player whether they want to sign in. The dialog stays loaded until they have signed in.</summary>
public sealed class FBConnectDialog : DialogPanel
{
    public override bool CanUnload() => SocialScreenDialog.IsFBConnectedView();
}
