namespace Game;

/// <summary>
/// How far the start has come. A routine that needs more than its scene waits for it: <c>yield return Startup.PlayerReady;</c>
/// goes on at once if that is reached already. The services come first, then the player, then what is made for the player;
/// the login is answered whenever the network likes, and nobody keeps the player waiting for it.
/// </summary>
public static class Startup
{
    /// <summary>The configuration is there, and the saved profile is loaded. It may not be changed yet.</summary>
    public static readonly Stage ServicesReady = new(static () => KZApi.IsInit);

    /// <summary>Prices are read, days and lives are counted, reminders can be planned, and what changes in the profile is kept.</summary>
    public static readonly Stage PlayerReady = new();

    /// <summary>The map knows its regions. Taken back while a new configuration is read.</summary>
    public static readonly Stage RegionsKnown = new();

    public static readonly Stage EventsKnown = new();

    /// <summary>If only with a failure. Before, the SDK refuses whatever it would have to ask a server.</summary>
    public static readonly Stage LoginAnswered = new(static () => KZApi.IsLogin);

    /// <param name="look">For a stage that another layer keeps; all others are set by whoever does the work.</param>
    public sealed class Stage(Func<bool>? look = null) : IOperation
    {
        private bool isReached;

        public bool IsReached { get => look?.Invoke() ?? isReached; internal set => isReached = value; }

        bool IOperation.IsDone => IsReached;

        float IOperation.Progress => IsReached ? 1 : 0;

        public static implicit operator Wait(Stage stage) => Wait.For(stage);
    }
}
