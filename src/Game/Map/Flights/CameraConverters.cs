using System.Numerics;

namespace Game;

/// <summary>A place that one camera sees, as the place in another camera's world that lies at the same spot of the screen.</summary>
public abstract class CoordinatesCameraConverterBase(Camera? objectCamera, Camera? targetCamera)
{
    public Camera? ObjectCamera { get; } = objectCamera;

    public Camera? TargetCamera { get; } = targetCamera;

    /// <summary>Without both cameras the place stays what it is.</summary>
    public static Vector3 ObjectCameraToRenderCameraCoordinates(Camera? objectCamera, Camera? renderCamera, Vector3 objectPosition) =>
        objectCamera == null || renderCamera == null ? objectPosition : renderCamera.ScreenToWorld(objectCamera.WorldToScreen(objectPosition));

    public abstract Vector3 GetConvertedPosition();
}

/// <summary>A place that is in the right world already.</summary>
public sealed class CameraNoConversionConverter(Vector3 objectPosition) : CoordinatesCameraConverterBase(null, null)
{
    public override Vector3 GetConvertedPosition() => objectPosition;
}

/// <summary>A place that stands still.</summary>
public sealed class CameraPositionConverter(Camera? objectCamera, Camera? targetCamera, Vector3 objectPosition)
    : CoordinatesCameraConverterBase(objectCamera, targetCamera)
{
    public override Vector3 GetConvertedPosition() => ObjectCameraToRenderCameraCoordinates(ObjectCamera, TargetCamera, objectPosition);
}

/// <summary>Wherever an object is now, or was last seen: an event may end while its star is on the way.</summary>
public sealed class CameraTransformPositionConverter(Camera? objectCamera, Camera? targetCamera, Transform? objectTransform)
    : CoordinatesCameraConverterBase(objectCamera, targetCamera)
{
    private Vector3? lastSeen;

    public override Vector3 GetConvertedPosition()
    {
        if (objectTransform != null)
            lastSeen = ObjectCameraToRenderCameraCoordinates(ObjectCamera, TargetCamera, objectTransform.Position);
        else if (lastSeen == null)
            Log.Error("[CameraTransformPositionConverter] ObjectTransform == null");
        return lastSeen ??= Vector3.Zero;
    }
}
