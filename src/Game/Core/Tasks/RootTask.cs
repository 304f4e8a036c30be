namespace SharedCore;

/// <summary>Holds the root of a tree on an object; whoever owns it steps and cancels it.</summary>
public class RootTask : Component
{
    public Task task = new();
}
