namespace Game;

/// <summary>The stories between the levels.</summary>
public interface ITales
{
    /// <inheritdoc cref="ITalesNavigation.FeatureEnabled"/>
    bool FeatureEnabled { get; }

    /// <summary>The player's newest level is the one whose win opens them.</summary>
    bool IsOneLevelBeforeUnlock { get; }
}
