namespace Game;

/// <summary>Shift and D bring a storm: that of the game where there is one, or else only its show.</summary>
public sealed class StormTest : Component
{
    public SceneObject? StormUiPrefabForTest;
    public Camera? GameCam;
    public SceneObject? UiParentContainer;

    protected override void OnFrame()
    {
        if (!Input.WasPressed(Key.D) || !Input.IsHeld(Key.LeftShift))
            return;
        if (SuperStormAssistant.HasInstance())
        {
            SuperStormAssistant.Instance.StartRoutine(SuperStormAssistant.Instance.ActivateSuperStorm());
            return;
        }

        var effect = Instantiate(StormUiPrefabForTest!, UiParentContainer == null ? null : UiParentContainer.Transform);
        effect.Active = true;
        effect.GetComponentInChildren<SuperStorm>()!.SetGameCam(GameCam, debugLaunch: true);
    }
}
