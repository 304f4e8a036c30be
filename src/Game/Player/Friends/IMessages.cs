namespace Game;

/// <summary>What friends have sent. Without a service of this type nothing ever comes.</summary>
public interface IMessages
{
    /// <summary>Requests and gifts of lives together.</summary>
    int TotalCount { get; }

    int RequestCount { get; }

    /// <summary>The answer is kept until <see cref="ResetSeenValues"/>.</summary>
    bool AnyUnseenMessages();

    void ResetSeenValues();
}
