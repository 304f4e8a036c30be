namespace Vandrel.KZ.Mediator.Analytics;

/// <summary>The events that the SDK raises by itself.</summary>
public static class SystemEventIds
{
    public const short APP_INSTALL_ID = 1;
    public const short SESSION_START_ID = 2;
    public const short PAYMENT_ID = 3;
    public const short DEVICE_MERGE_ID = 4;
    public const short LOW_MEM_ID = 5;
    public const short START_EXPERIMENT_ID = 6;
    public const short START_GAME_EVENT_ID = 7;
    public const short TEST_FINISHED = 8;
    public const short ALL_TEST_FINISHED = 9;
    public const short CURRENCY_TRANSACTION = 10;
    public const short NEVRIN_PREDICT_DEBUG = 11;
    public const short ONLINE_STATUS_CHANGED = 50;

    /// <summary>Whether this is an event of the SDK that flows may listen for. They may not listen for the debug event of predictions.</summary>
    public static bool IsSystemEvent(long id) => id is >= APP_INSTALL_ID and <= CURRENCY_TRANSACTION or ONLINE_STATUS_CHANGED;
}
