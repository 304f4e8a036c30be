using System;

namespace Game;

/// <summary>The player's friends elsewhere. No social network is connected yet, so nobody is ever logged in.</summary>
public partial class FacebookAssistant : MonoService<FacebookAssistant>
{
    public virtual void DoInit(Action? onInitialized) => onInitialized?.Invoke();

    public virtual bool IsInitializedAndLoggedIn() => false;

    /// <summary>Asks the network whether the player's login is still good.</summary>
    public virtual void DebugAccessTokenAsync(Action OnSucces, Action OnFail) => OnFail();
}
