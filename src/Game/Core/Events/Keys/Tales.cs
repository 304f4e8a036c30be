namespace Game;

public static partial class MessengerEvents
{
    public static class TalesManager
    {
        public static readonly EventKey OnGoToTaleGameplayRequested = new("TalesManager.OnGoToTaleGameplayRequested");
        public static readonly EventKey OnGoToTalesHubRequested = new("OnGoToTalesHubRequested.OnStateChanged");
        public static readonly EventKey RequestEarnMoreScrollsTaleMapFlow = new("RequestEarnMoreScrollsTaleMapFlow");
        public static readonly EventKey OnUserTappedTalesTask = new("OnUserTappedTalesTask");
    }
}
