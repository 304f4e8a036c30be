namespace Game;

/// <summary>Leaves only errors in the log, for the rest of the run.</summary>
public sealed class LogChattiness : Component
{
    protected override void OnCreated() => EngineLog.Threshold = LogLevel.Error;
}
