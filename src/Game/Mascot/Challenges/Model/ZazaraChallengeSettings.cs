namespace Game;

/// <summary>How long the block that counts challenges in a row takes for its steps, in seconds.</summary>
public sealed class ZazaraChallengeSettings : DataAsset
{
    public float animDelayPrePef = 0.6f;
    public float animWaitAfterIconUpdate = 1;
    public float delayBeforeResetAnimation;
    public float delayAfterResetAnimAndBeforeShowNewChallenge = 0.45f;
}
