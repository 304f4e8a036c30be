namespace Game;

/// <summary>Reminders before an end, as designers write them.</summary>
public sealed class NotificationCollection : DataAsset
{
    /// <summary>It may serve all events of its kind.</summary>
    public bool EventNotification = true;

    public LimitedTimeEventAssistant.EventType EventType = LimitedTimeEventAssistant.EventType.OTHER;
    public int GroupId;
    public List<NotificationData> Collection = [];

    public void RegisterNotifications()
    {
        if (Collection.Count > 0)
            LocalNotificationManager.RegisterNotificationCollection(this);
        else
            Log.Error($"[NotificationCollection + {Name}] Missing notification collection");
    }

    public sealed class NotificationData
    {
        public int Id;

        /// <summary>Before the end.</summary>
        public int Minutes;

        public int Group = -1;

        [TextKey]
        public string LocKey = "";

        /// <summary>The place in the text for what is left, in the first of the units that is set. Without a unit it stays empty.</summary>
        public string LocTimeReplaceChars = "{0}";

        public bool DisplayInMinutes;
        public bool DisplayInHours = true;
        public bool DisplayInDays;

        /// <summary>None when no language has its text.</summary>
        public string? GetMessage()
        {
            if (!Texts.Has(LocKey))
                return null;
            int? left = DisplayInMinutes ? Minutes : DisplayInHours ? Minutes / 60 : DisplayInDays ? Minutes / 1440 : null;
            return left is { } number ? Texts.Count(LocKey, number, LocTimeReplaceChars) : Texts.Get(LocKey).Replace(LocTimeReplaceChars, "");
        }
    }
}
