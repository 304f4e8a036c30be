using Vandrel.KZ.Tools;

namespace Game;

/// <summary>The player's friends elsewhere. No social network is connected yet, so nobody is ever logged in.</summary>
public partial class FacebookAssistant : MonoService<FacebookAssistant>
{
    static FacebookAssistant() => SdkHelper.Ended += static () =>
    {
        (OnLoginSuccess, OnLogout, OnSyncBegin, OnSyncEnd, OnFacebookProfileLoaded) = (null, null, null, null, null);
        Me = null;
    };

    public static event Action? OnLoginSuccess;

    public static event Action? OnLogout;

    /// <summary>Friends and their requests are fetched.</summary>
    public static event Action? OnSyncBegin;

    public static event Action? OnSyncEnd;

    public static event Action? OnFacebookProfileLoaded;

    /// <summary>The player's own profile there.</summary>
    public static FacebookFriendData? Me { get; private set; }

    /// <summary>Also without a network, since the map waits for it.</summary>
    public bool Initialized { get; private set; }

    public bool IsAnySyncInProgress { get; private set; }

    public virtual void DoInit(Action? onInitialized)
    {
        Initialized = true;
        onInitialized?.Invoke();
    }

    public virtual bool IsInitializedAndLoggedIn() => false;

    /// <summary>Asks the network whether the player's login is still good.</summary>
    public virtual void DebugAccessTokenAsync(Action OnSucces, Action OnFail) => OnFail();

    protected static void AnnounceLogin(bool isLoggedIn) => (isLoggedIn ? OnLoginSuccess : OnLogout)?.Invoke();

    protected static void AnnounceProfile(FacebookFriendData? me)
    {
        Me = me;
        OnFacebookProfileLoaded?.Invoke();
    }

    protected void AnnounceSync(bool isRunning)
    {
        IsAnySyncInProgress = isRunning;
        (isRunning ? OnSyncBegin : OnSyncEnd)?.Invoke();
    }
}
