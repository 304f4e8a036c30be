namespace Game;

/// <summary>The mascot plays what the player has just won for him.</summary>
public sealed class PlayAnimForPEF : PlayRandomReplacementAnimation
{
    protected override IEnumerable<AnimationClip> GetAdditionalReplacementClips()
    {
        var clip = GenericRewardDialog.GetRewardAnimClip();
        return clip == null ? base.GetAdditionalReplacementClips() : [clip];
    }
}
