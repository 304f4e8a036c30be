namespace Game;

/// <summary>Signing in to a social network, for whoever does not care which.</summary>
public interface ISocialLogin
{
    bool IsSignedIn();

    void SignIn(Action? onSuccess, Action? onFail);

    /// <summary>Ties the account to the player.</summary>
    void BindSecondaryIdentity(string userId, string token, Action? onSuccess, Action<Exception>? onFail);
}

/// <summary>The player's friends there.</summary>
public interface ISocialFriends
{
    /// <summary>By their ids there.</summary>
    Dictionary<string, ISocialFriendData> FriendsList { get; }

    /// <summary>Fetches who they are. A failure is a success that brings nothing new.</summary>
    void SyncFriends(Action? onSuccess, Action? onFail);

    /// <summary>Fetches what they have reached. A failure is a success that brings nothing new.</summary>
    void SyncFriendsPublicCofferData(Action? onSuccess, Action? onFail);
}

public interface ISocialFriendData
{
    /// <summary>None until it has been fetched.</summary>
    IPlayerProfile? PublicCofferData { get; }
}
