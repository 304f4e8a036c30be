namespace Game;

/// <summary>Comes and goes by itself. The bar beside it shows what a challenge has gained.</summary>
public sealed class ChallengeProgressToast : Component
{
    [Content]
    private ClipPlayer? anim;

    [Content]
    private float showDelay = 0.1f;

    [Content]
    private string showAnimName = "progressToastShow";

    [Content]
    private float showHidDelay = 3;

    [Content]
    private string hideAnimName = "progressToastHide";

    [Content]
    private float destroyDelay = 5;

    protected override IEnumerator<Wait> OnStartedRoutine()
    {
        if (anim == null)
        {
            Log.Error("ChallengeProgressToast Animation ref null");
            yield break;
        }

        yield return Wait.Frame;
        yield return Wait.Seconds(showDelay);
        anim.Play(showAnimName);
        yield return Wait.Seconds(showHidDelay);
        anim.Play(hideAnimName);
        yield return Wait.Seconds(destroyDelay);
        Destroy(SceneObject);
    }
}
