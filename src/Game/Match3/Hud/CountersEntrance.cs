namespace Game;

/// <summary>The board falls into view past the place of the counters, so they come when it is there.</summary>
public sealed class CountersEntrance : Component
{
    private const string Come = "top-come";

    [Required]
    private ClipPlayer counters;

    protected override void OnEnabled()
    {
        counters[Come]!.Position = 0;
        StartRoutine(FollowBoard());
    }

    private IEnumerator<Wait> FollowBoard()
    {
        // The camera looks away only when this screen has been asked for.
        do
            yield return Wait.Frame;
        while (GameCamera.main != null && GameCamera.main.Transform.LocalPosition.Y < 0);
        counters.Play(Come);
    }
}
