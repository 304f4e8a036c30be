using System.Net.Http;
using Vandrel.KZ.Tools;

namespace Game;

/// <summary>
/// The game's one way to the social network: who the player is there, who his friends are, and what they send each other. Nothing
/// here throws or waits for ever: each operation ends in a callback, an event or a line of the log.
/// </summary>
public partial class FacebookAssistant : MonoService<FacebookAssistant>, ISocialLogin, ISocialFriends
{
    private const string FileName = "facebookDataManager.gh";

    public int friendsRequestPageSize = 200;
    public int ProfilePictureWidth = 32;
    public int ProfilePictureHeight = 32;
    public int HD_ProfilePictureWidth = 128;
    public int HD_ProfilePictureHeight = 128;

    /// <summary>When the player comes back, his login is examined at most this often, in seconds.</summary>
    public float DebugAccessTokenTimeout = 60;

    [Content]
    protected FacebookDataManager? _dataManager;

    /// <summary>The password of the file. None takes the game's own.</summary>
    [Content]
    protected string _dataKey = "";

    static FacebookAssistant() => SdkHelper.Ended += static () =>
    {
        OnFacebookProfileLoaded = OnFacebookLoginSuccess = OnFacebookLoginFail = OnLogout = null;
        OnFacebookFriendsReady = OnPublicCoffersReady = OnSyncBegin = OnSyncEnd = null;
        OnRequestsRetrieved = OnRequestRemoved = OnCachedRequestsAdded = OnCachedRequestRemoved = null;
        syncState = SyncState.None;
    };

    /// <summary>Who the player is there has been fetched.</summary>
    public static event Action? OnFacebookProfileLoaded;

    /// <summary>Friends and requests are still to come.</summary>
    public static event Action? OnFacebookLoginSuccess;

    /// <summary>The account could not be tied to the player.</summary>
    public static event Action? OnFacebookLoginFail;

    public static event Action? OnLogout;

    /// <summary>Once the network is ready, also without a connection. The map waits for it.</summary>
    public bool Initialized { get; private set; }

    /// <summary>What lies behind the virtual wrappers. Ask it for what has none: its token, app links, app events.</summary>
    public SocialNetwork Network { get; } = new();

    /// <summary>Of everything that changes what friends a screen shows.</summary>
    public static void AddListenersToCommonEvents(Action listener)
    {
        OnFacebookFriendsReady += listener;
        OnFacebookLoginSuccess += listener;
        OnLogout += listener;
        OnFacebookProfileLoaded += listener;
    }

    public static void RemoveListenersToCommonEvents(Action listener)
    {
        OnFacebookFriendsReady -= listener;
        OnFacebookLoginSuccess -= listener;
        OnLogout -= listener;
        OnFacebookProfileLoaded -= listener;
    }

    public void DoInit(Action? callback) => InitFacebook(() =>
    {
        Initialized = true;
        if (IsLoggedIn())
            RefreshAccessToken(LinkKnownAccount, callback);
        else
            callback?.Invoke();
    });

    public void Activate() => FbActivateApp();

    public string? GetUserId() => Network.Token?.UserId;

    public string? GetAccessToken() => Network.Token?.TokenString;

    public virtual void FbAppRequest(
        string message, List<string>? to, List<string>? filters, List<string>? excludeIds, int? maxRecipients, string data, string title, Action<SocialResult> callback) =>
        Network.AppRequest(message, to, filters, excludeIds, maxRecipients, data, title, callback);

    public virtual bool IsInitializedAndLoggedIn() => IsInitialized() && IsLoggedIn();

    public virtual bool IsLoggedIn() => Network.IsLoggedIn;

    public virtual bool IsInitialized() => Network.IsInitialized;

    public virtual void FbAPI(string path, HttpMethod method, Action<SocialResult> callback) => Network.Api(path, method, callback);

    public virtual void FbActivateApp() => Network.LogAppEvent("fb_mobile_activate_app");

    public virtual void FbLogOut() => Network.LogOut();

    public virtual void FbInit(string appId, Action? onInitComplete) => Network.Init(appId, onInitComplete);

    public virtual void FbLogInWithReadPermissions(List<string> permissions, Action<SocialResult> callback) =>
        Network.LogInWithReadPermissions(permissions, callback);

    public virtual void FbLogInWithPublishPermissions(List<string> permissions, Action<SocialResult> callback) =>
        Network.LogInWithPublishPermissions(permissions, callback);

    protected override void OnCreated()
    {
        LoadData();
        base.OnCreated();
    }

    protected override IEnumerator<Wait> OnStartedRoutine()
    {
        yield return Wait.SpareTime;
        _dataManager!.PerformMigrations();
        ClearExcludeLists();
    }

    protected override void OnPause(bool isPaused)
    {
        if (isPaused || !IsInitialized())
            return;
        FbActivateApp();
        if (IsLoggedIn())
            RefreshAccessToken(DebugAccessTokenAsyncWithTimeout, null);
    }

    private void InitFacebook(Action postInit)
    {
        if (IsInitialized())
        {
            FbActivateApp();
            return;
        }

        FbInit(ApiManager.GetKzSettings().AppIdString, () =>
        {
            FbActivateApp();
            postInit();
        });
    }

    private void LoadData()
    {
        if (_dataManager == null)
        {
            Log.Error("FacebookAssistant is missing a FacebookDataManager SCOB!");

            // The friends of this run are better than none.
            _dataManager = new FacebookDataManager();
            return;
        }

        _dataManager.Init(FileName, _dataKey.Length > 0 ? _dataKey : ApiManager.GetKzSettings().AppIdString);
    }
}
