namespace Match3Editor;

/// <summary>For a button that belongs to one tool, and can be pressed only while that tool is active.</summary>
public sealed class ToolButtonController : Component
{
    public Tool controlTool;

    protected override void OnFrame() => GetComponent<Button>()!.Interactable = ToolboxAssistant.Instance.activeTool == controlTool;
}
