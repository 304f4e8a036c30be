namespace Vandrel.KZ.Tools;

/// <summary>Recognises one step of a secret gesture.</summary>
public abstract class GestureDetector
{
    public string Id { get; protected init; } = "";

    public abstract void Reset();

    /// <summary>Called once a frame while this step is the next one.</summary>
    /// <returns>Whether the tester has just completed the step.</returns>
    public abstract bool Read();
}

/// <summary>A whole secret gesture.</summary>
public interface IDebugGesture
{
    /// <returns>Whether the tester has just completed the gesture.</returns>
    bool Check();
}
