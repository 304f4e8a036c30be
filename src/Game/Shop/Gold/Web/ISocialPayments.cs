namespace Game;

/// <summary>The payments of the social network. A service of this type is there only where the game runs on its pages.</summary>
public interface ISocialPayments
{
    string AccessToken { get; }

    void Graph(string path, System.Net.Http.HttpMethod method, Action<SocialResult> onAnswer);

    void Pay(string product, string action, int quantity, Action<SocialResult> onAnswer);
}
