using Engine;

namespace Game;

/// <summary>Reminds a player who gives up that a win would bring the level's life back.</summary>
public sealed class LifeAtRisk : Component
{
    [Required]
    private Sprite icon;

    protected override void OnEnabled() => ChallengeAreYouSureDialog.RequestAreYouSureBroadcastEvent.AddListener(Answer);

    protected override void OnDisabled() => ChallengeAreYouSureDialog.RequestAreYouSureBroadcastEvent.RemoveListener(Answer);

    private void Answer() => ChallengeAreYouSureDialog.RegisterAreYouSureIcon(icon, priority: 0, "quit.life", counterNumber: 1);
}
