namespace Game;

/// <summary>What is under way between the game and the network.</summary>
public partial class FacebookAssistant
{
    private static SyncState syncState;

    /// <summary>Something is under way, after nothing was.</summary>
    public static event Action? OnSyncBegin;

    /// <summary>Nothing is under way any more. Also raised for a login that had nothing to tie.</summary>
    public static event Action? OnSyncEnd;

    [Flags]
    public enum SyncState : byte
    {
        None = 0,

        /// <summary>The player is asked to sign in.</summary>
        Login = 1,

        /// <summary>His account is tied to his player.</summary>
        AccountLinking = 2,
        AppRequestsRetrieval = 4,

        /// <summary>Requests are taken off the network, into the inbox.</summary>
        AppRequestsTransfer = 8,
        FriendsRetrieval = 16,

        /// <summary>What friends have reached is fetched.</summary>
        CofferRetrieval = 32,
    }

    public static SyncState currentSyncState
    {
        get => syncState;
        set
        {
            var before = syncState;
            syncState = value;
            if (before == SyncState.None && value != SyncState.None)
                OnSyncBegin?.Invoke();
            else if (before != SyncState.None && value == SyncState.None)
                OnSyncEnd?.Invoke();
        }
    }

    public static bool IsAnySyncInProgress => syncState != SyncState.None;

    /// <summary>Any of them.</summary>
    public static bool IsSyncing(SyncState flags) => (syncState & flags) != SyncState.None;

    public static void BeginSyncState(SyncState flag) => currentSyncState |= flag;

    public static void EndSyncState(SyncState flag) => currentSyncState &= ~flag;
}
