namespace Game;

/// <summary>The looks of one challenge, in a bundle that the configuration names.</summary>
public sealed class ChallengeDataAsset : DataAsset
{
    public SceneObject? ChallengeTileTemplate;
    public SceneObject? ClosedChallengeTileTemplate;
    public Sprite? AreYouSureSprite;
}
