namespace Game;

public partial class FacebookAssistant : ISocialAppEvents
{
    void ISocialAppEvents.LogAppEvent(string name, float? value, Dictionary<string, object>? parameters) => Network.LogAppEvent(name, value, parameters: parameters);

    void ISocialAppEvents.LogPurchase(float price, string currency, Dictionary<string, object> parameters) =>
        Network.LogAppEvent("fb_mobile_purchase", price, currency, parameters);
}
