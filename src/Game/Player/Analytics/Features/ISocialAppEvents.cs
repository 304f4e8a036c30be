namespace Game;

/// <summary>What the social network is told of the game. A service of this type comes with the network.</summary>
public interface ISocialAppEvents
{
    void LogAppEvent(string name, float? value = null, Dictionary<string, object>? parameters = null);

    void LogPurchase(float price, string currency, Dictionary<string, object> parameters);
}
