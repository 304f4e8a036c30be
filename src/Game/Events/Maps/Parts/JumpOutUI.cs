namespace Game;

/// <summary>Lifts a part of a screen out of its place while that is shown, onto a canvas of its own, and puts it back when a level starts.</summary>
public sealed class JumpOutUI : Component
{
    private const string CameraName = "MapUICamera";

    /// <summary>Where it is at home; none takes the parent that it has when it is enabled.</summary>
    public Transform? MyParent;

    /// <summary>None takes its own.</summary>
    [Content]
    private Canvas? canv;

    public void JumpBack()
    {
        if (MyParent != null)
            Transform.SetParent(MyParent);
    }

    public void FindCamCanvas()
    {
        if (canv == null)
            canv = GetComponent<Canvas>();
        if (canv != null && Find.Object(CameraName) is SceneObject holder && holder.GetComponent<Camera>() is Camera camera)
            canv.Camera = camera;
    }

    protected override void OnEnabled()
    {
        if (MyParent == null)
            MyParent = Transform.Parent;
        FindCamCanvas();
        Transform.SetParent(null);
        this.Hear(SessionAssistantEvents.OnLevelStarted, JumpBack);
        this.Hear("ExitLTLEevent", JumpBack);
    }

    protected override void OnDisabled() => JumpBack();
}
