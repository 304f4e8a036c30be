using System.Numerics;

namespace Game;

/// <summary>
/// A screen that lies over the map and takes it along when it slides sideways or is shoved. The camera is back where it
/// was whenever the screen is.
/// </summary>
public sealed class RectTransformCameraTween : RectTransformFlyInComponent
{
    /// <summary>None takes the main camera.</summary>
    public Camera? MapCam;

    /// <summary>Units of the world for each unit of the canvas.</summary>
    [Content]
    private float _camScale = 0.02f;

    protected override void OnMoved(Vector2 step)
    {
        base.OnMoved(step);
        var camera = MapCam != null ? MapCam : Camera.Main;
        if (camera != null)
            camera.Transform.Position -= Vector3.UnitX * step.X * _camScale;
    }
}
