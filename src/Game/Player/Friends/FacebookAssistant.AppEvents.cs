namespace Game;

/// <summary>The network counts purchases, and is not told what was bought.</summary>
public partial class FacebookAssistant : ISocialAppEvents
{
    void ISocialAppEvents.LogAppEvent(string name, float value, Dictionary<string, object> parameters) => Network.LogAppEvent(name);

    void ISocialAppEvents.LogPurchase(float price, string currency, Dictionary<string, object> parameters) => Network.LogAppEvent("fb_mobile_purchase");
}
