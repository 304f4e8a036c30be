namespace Game;

/// <summary>The mascot plays what the player has just won for him.</summary>
public sealed class PlayAnimForPEF : PlayRandomReplacementAnimation
{
    protected override IEnumerable<AnimationClip> GetAdditionalReplacementClips() =>
        GenericRewardDialog.GetRewardAnimClip() is var clip && clip != null ? [clip] : base.GetAdditionalReplacementClips();
}
