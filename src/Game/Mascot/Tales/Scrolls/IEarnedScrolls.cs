namespace Game;

/// <summary>The scrolls that levels bring. They are on their way as long as nobody has seen them land.</summary>
public interface IEarnedScrolls
{
    /// <summary>A stage of the royal tournament brings some, because the present tale has use for them.</summary>
    bool CanGrantRoyalTournamentScroll { get; }

    void GrantRoyalTournamentScrolls();

    /// <summary>Those that were bought after the level.</summary>
    void AddLpoScrolls(int numToAdd);
}
