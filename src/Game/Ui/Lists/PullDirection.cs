namespace Vandrel.KZ.Example;

/// <summary>The end of a list at which more rows are to come.</summary>
public enum PullDirection
{
    Bottom,
    Top,
}
