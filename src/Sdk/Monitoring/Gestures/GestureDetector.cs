namespace Vandrel.KZ.Tools;

/// <summary>Recognises one step of a secret sign.</summary>
public abstract class GestureDetector
{
    public string Id { get; protected init; } = "";

    public abstract void Reset();

    /// <summary>Called once a frame while the step is awaited.</summary>
    /// <returns>Whether it was just made.</returns>
    public abstract bool Read();
}

/// <summary>A secret sign as a whole.</summary>
public interface IDebugGesture
{
    /// <returns>Whether it was just completed.</returns>
    bool Check();
}
