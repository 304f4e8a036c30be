namespace Game;

/// <summary>The scrolls that stages of the royal tournament bring.</summary>
public interface ITournamentScrolls
{
    /// <summary>The present tale has use for more, and the day's limit is not reached.</summary>
    bool CanGrantRoyalTournamentScroll { get; }

    void GrantRoyalTournamentScrolls();
}
