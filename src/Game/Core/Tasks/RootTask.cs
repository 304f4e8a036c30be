namespace SharedCore;

/// <summary>Holds the root of a task tree on an object. The tree's owner updates and cancels it.</summary>
public class RootTask : Component
{
    public Task task = new();
}
