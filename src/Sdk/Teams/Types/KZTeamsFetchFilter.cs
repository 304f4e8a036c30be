namespace Vandrel.KZ;

public enum KZTeamsSearchField
{
    Name = 0,
    TeamId = 1,
}

/// <summary>Narrows a list of teams.</summary>
public sealed class KZTeamsFetchFilter(
    string? exactLocation = null, long? minScore = null, long? maxScore = null, bool onlyJoinable = false, string? searchString = null,
    KZTeamsSearchField searchField = KZTeamsSearchField.Name)
{
    public string? ExactLocation { get; set; } = exactLocation;

    public long? MinScore { get; set; } = minScore;

    public long? MaxScore { get; set; } = maxScore;

    /// <summary>Only teams that are neither full nor private.</summary>
    public bool OnlyJoinable { get; set; } = onlyJoinable;

    public string? SearchString { get; set; } = searchString;

    public KZTeamsSearchField SearchField { get; set; } = searchField;
}
