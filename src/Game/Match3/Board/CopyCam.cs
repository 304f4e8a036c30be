namespace Game;

/// <summary>Lets another camera go along with the board's.</summary>
public sealed class CopyCam : Component
{
    public string camObjectNameToCopy = "GameCamera";

    /// <summary>None looks for the name.</summary>
    public Camera? copyCam;

    /// <summary>None takes the one on the same object.</summary>
    public Camera? MyCamera;

    public bool CopyOrthSize = true;
    public bool CopyPosition;
    public bool CopyViewPortRect;

    protected override void OnStarted()
    {
        if (MyCamera == null)
            MyCamera = GetComponent<Camera>();
        if (copyCam == null && Find.Object(camObjectNameToCopy) is var source && source != null)
            copyCam = source.GetComponent<Camera>();
    }

    protected override void OnLateFrame()
    {
        if (MyCamera == null || copyCam == null)
            return;
        if (CopyOrthSize)
            MyCamera.Size = copyCam.Size;
        if (CopyPosition)
            MyCamera.Transform.Position = copyCam.Transform.Position;
        if (CopyViewPortRect)
            MyCamera.Viewport = copyCam.Viewport;
    }
}
