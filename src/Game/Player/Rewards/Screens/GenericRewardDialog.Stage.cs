namespace Game;

/// <content>What a template of the caller's shows of the world: the mascot at his new gesture, or the wheel at its new tier.</content>
public sealed partial class GenericRewardDialog
{
    private const string WheelId = "wheelTier";
    private const float WheelTurns = -40;

    private ZazaraRenderRequester? wheelRender;
    private SceneObject? wheelPrefab;

    /// <summary>The first reward of either kind has the stage.</summary>
    private void ShowWheelOrGesture(SceneObject injected)
    {
        var shown = _currentRewards.Find(static reward => reward.Type == RewardType.prize_wheel_tier_upgrade || IsZazaraEmoteOrAbility(reward));
        if (shown == null)
            return;
        if (shown.Type == RewardType.prize_wheel_tier_upgrade)
            SetupWheelReward(injected.GetComponentInChildren<ZazaraRenderRequester>(includeInactive: true));
        else if (injected.GetComponentInChildren<StyleBlock>(includeInactive: true) is StyleBlock block)
            block.ShowGesture(ClipOf(shown));
    }

    private void SetupWheelReward(ZazaraRenderRequester? requester)
    {
        if (requester == null)
            return;
        if (!PrizeWheelAssistant.HasInstance())
        {
            Log.Error("SetupWheelReward PrizeWheelAssistant is NULL");
            return;
        }

        var wheels = PrizeWheelAssistant.Instance;
        if (wheels.GetWheelObject(wheels.GetCurrentFreeWheelTier(), WheelTurns) is not SceneObject wheel)
            return;

        // It is made for a screen, so it brings a sheet of its own before the camera.
        wheelPrefab = new SceneObject("Wheel");
        wheelPrefab.AddComponent<Canvas>().FillsView = false;
        wheel.Transform.SetParent(wheelPrefab.Transform, keepWorldPlacement: false);
        wheelRender = requester;
        ZazaraRenderRequester.RegisterZazaraRenderer(WheelId, wheelPrefab);
        requester.SetupRenderZazara(
            WheelId, wheelPrefab, enableNow: true, playUiIdle: false, (int)ZazaraRenderAssistant.RenderSize.large, useInstantiated: true, antiAlias: false);
    }

    private void PutWheelAway()
    {
        if (wheelPrefab == null)
            return;
        if (wheelRender != null)
            wheelRender.EnableRenderCam(false, freeAll: false);
        ZazaraRenderRequester.RequestZazaraDelete(wheelPrefab);
        wheelPrefab = null;
    }
}
