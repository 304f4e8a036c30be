namespace Game;

/// <summary>What analytics ask of the social network's service.</summary>
public interface ISocialReport
{
    /// <summary>Those of the last run, until this one has asked the network. None where there is no telling.</summary>
    int? InGameFriendCount { get; }

    string? Gender { get; }

    bool IsInitializedAndLoggedIn();

    /// <param name="onAnswer">Hears the fields, or none when the network had no answer.</param>
    void GetFromGraph(string path, Action<IReadOnlyDictionary<string, object?>?> onAnswer);
}
