using Vandrel.KZ.Mediator.LocalEvents;
using Vandrel.KZ.Mediator.Utils;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.Mediator.Analytics;

/// <summary>The way in for the game's events that stay on the device. One that comes before the SDK's start is lost.</summary>
public static class ApiLocalEventsHelper
{
    private static LocalEventsController? controller;

    static ApiLocalEventsHelper() => SdkHelper.Ended += () => controller = null;

    public static void Inject(LocalEventsController controller) => ApiLocalEventsHelper.controller = controller;

    public static void InternalSubmitEvent(long id, AnalyticsCustomVariables variables)
    {
        if (SdkStateChecker.CheckInitComplete("submit local event"))
            controller!.ProcessEvent(id, variables);
    }
}
