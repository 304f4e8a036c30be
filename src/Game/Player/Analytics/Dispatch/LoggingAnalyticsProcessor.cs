namespace Game;

/// <summary>Keeps the keys and values of the last event as a text. The game does not install it.</summary>
public sealed class LoggingAnalyticsProcessor(AnalyticsEventProcessor.AllowanceDeterminant eventDeterminant, IEnumerable<int>? eventIdCollection = null)
    : AnalyticsEventProcessor(eventDeterminant, eventIdCollection)
{
    public string Text { get; private set; } = "";

    protected override void DispatchData(EventMonitor monitor) =>
        Text = $"Logging analytics event ID: {monitor.GetEventId} with name: {monitor.EventName}\n"
            + Lines(monitor.IntegerData, "") + Lines(monitor.FloatData, "") + Lines(monitor.StringData, "NULL") + Lines(monitor.DateTimeData, "NULL");

    private static string Lines<T>(List<(string Key, T Value)> pairs, string missing) =>
        string.Concat(pairs.Select(pair => string.Create(CultureInfo.InvariantCulture, $"{pair.Key} : {(object?)pair.Value ?? missing}\n")));
}
