namespace Game;

/// <summary>The payments of the social network. A service of this type is there only where the game runs on its pages.</summary>
public interface ISocialPayments
{
    string AccessToken { get; }

    void Graph(string path, System.Net.Http.HttpMethod method, Action<SocialResult> onAnswer);

    void Pay(string product, string action, int quantity, Action<SocialResult> onAnswer);
}

/// <summary>What the social network is told of purchases. A service of this type comes with the network.</summary>
public interface ISocialAppEvents
{
    void LogAppEvent(string name, float value, Dictionary<string, object> parameters);

    void LogPurchase(float price, string currency, Dictionary<string, object> parameters);
}
