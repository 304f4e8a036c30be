namespace Game;

/// <summary>On the mascot himself: makes him hear taps on the map, and puts his shadow away where there is no ground.</summary>
public sealed class Zazara3d : Component
{
    public static readonly EventKey ZazaraMapWasTapped = new("ZazaraMapWasTapped");

    private const string MapCameraTag = "MapCamera";

    /// <summary>What takes the tap.</summary>
    public List<Canvas> MyTappbleCanvasObjects = [];

    public SceneObject? MyShadow;

    /// <summary>Where he stands, for lessons that point at him.</summary>
    public Transform? MyZazaraHolder;

    /// <summary>On himself, or on what hangs below him.</summary>
    public static void Tap()
    {
        ZazaraMapWasTapped.Broadcast();
        ZazaraListInsert.OnChallengeTutorialClickButton.Broadcast();
    }

    [Operation] public void OnZazaraTapped() => Tap();

    public void EnableMyShadow(bool on) => MyShadow.SetActive(on);

    /// <summary>On a screen there is neither ground below him nor anybody who taps him through the picture.</summary>
    public void LeaveTheMap()
    {
        EnableMyShadow(false);
        MyTappbleCanvasObjects.ForEach(static canvas => canvas.SceneObject.Active = false);
    }

    protected override void OnEnabled()
    {
        if (SessionAssistant.main == null || !SessionAssistant.main.isPlaying)
            StartRoutine(FindRegionCameraForTap());
    }

    private IEnumerator<Wait> FindRegionCameraForTap()
    {
        if (MyTappbleCanvasObjects.Count == 0)
        {
            Log.Error("FindRegionCameraForTap MyTappbleCanvasObjects, is empty ! assign a tappable button/image");
            yield break;
        }

        SceneObject? holder;
        while ((holder = Find.Tagged(MapCameraTag)) == null)
            yield return Wait.Seconds(0.5);
        if (holder.GetComponent<Camera>() is Camera camera)
            MyTappbleCanvasObjects.ForEach(canvas => canvas.Camera = camera);
    }
}
