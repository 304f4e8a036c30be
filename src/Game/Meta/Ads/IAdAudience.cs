namespace Game;

/// <summary>Who is spared ads, and who no longer. A service of this type comes with the ads.</summary>
public interface IAdAudience
{
    bool IsPayingPlayer { get; }

    /// <summary>The player has played for so many days without paying that the model is not asked.</summary>
    bool NonPayerDaysMeetsShowAdThreshold { get; }
}
