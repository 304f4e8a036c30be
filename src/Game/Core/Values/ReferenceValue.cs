namespace SharedCore;

/// <summary>A value that several share: what a routine hands back, a flag that a callback raises.</summary>
public class ReferenceValue<T>(T value = default!)
{
    public T Value { get; set; } = value;
}
