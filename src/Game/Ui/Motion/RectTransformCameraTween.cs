using System.Numerics;
using Engine;

namespace Game;

/// <summary>A slide that seems to take the map along. What it shoves out does not move the map a second time.</summary>
public sealed class RectTransformCameraTween : RectTransformFlyInComponent
{
    private Camera? MapCam;
    private Vector3 _cameraStartPosition;

    /// <summary>How far the camera moves for each unit of the slide, in world units.</summary>
    public float _camScale { get; set; } = 0.002f;

    protected override void OnSlideStarted()
    {
        MapCam = null;
        MessengerEvents.MapCamera.CameraReferenceResponce_Camera.AddListener(TakeCamera);
        MessengerEvents.MapCamera.CameraReferenceRequest.Broadcast();
        MessengerEvents.MapCamera.CameraReferenceResponce_Camera.RemoveListener(TakeCamera);
    }

    protected override void OnMoved()
    {
        if (MapCam == null)
            return;
        var way = Place - Inside;
        MapCam.Transform.Position = _cameraStartPosition - (new Vector3(way, 0) * _camScale);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        MapCam = null;
    }

    private void TakeCamera(Camera camera)
    {
        MapCam = camera;
        _cameraStartPosition = camera.Transform.Position;
    }
}
