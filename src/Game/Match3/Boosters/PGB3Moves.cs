using System.Numerics;

namespace Game;

/// <summary>Three more moves: a medal shows itself over the board and flies into the counter.</summary>
public sealed class PGB3Moves : Component, IPreGameBoostLogic
{
    private const int Moves = 3;
    private const float FlightTime = 0.2f;

    private static readonly Vector3 ArrivalScale = new(0.28f, 0.28f, 1);

    [Required]
    private SceneObject effectTemplate;

    /// <summary>Puts a medal onto the screen, with the amount on it.</summary>
    public static SceneObject Show(SceneObject template, int movesAmount)
    {
        var effect = Instantiate(template, Find.Tagged("UI")!.Transform);
        effect.GetComponentInChildren<Text>()!.Value = $"+{movesAmount}";
        return effect;
    }

    /// <summary>Lets a medal play its clip and fly. The moves count from the moment in which it arrives.</summary>
    public static IEnumerator<Wait> FlyPlusMoves(SceneObject effectInstance, int movesAmount, bool refreshBoosts = true)
    {
        try
        {
            AudioAssistant.Shot("3Moves");
            var clips = effectInstance.GetComponent<ClipPlayer>()!;
            do
                yield return Wait.Frame;
            while (clips.IsPlaying);
            yield return Wait.For(FlyToCounter(effectInstance.Transform));
        }
        finally
        {
            Destroy(effectInstance);
        }

        SessionAssistant.main.movesCount += movesAmount;
        yield return Wait.Frame;
        MovesArea.main.Play3MovesEffect();
        AudioAssistant.Shot("RewardCollected");
        yield return Wait.Seconds(0.26);
        if (refreshBoosts)
            ItemCounter.RefreshBoosts();
        yield return Wait.Seconds(0.5);
    }

    public IEnumerator<Wait> BoosterRountine()
    {
        yield return Wait.For(FlyPlusMoves(Show(effectTemplate, Moves), Moves));
        Destroy(SceneObject);
    }

    private static IEnumerator<Wait> FlyToCounter(Transform medal)
    {
        var (start, startScale, end) = (medal.Position, medal.LocalScale, MovesArea.main.GetMovesCountTextPosition());
        for (var progress = 0f; progress < 1;)
        {
            progress = Math.Min(progress + (Time.Delta / FlightTime), 1);
            medal.Position = Vector3.Lerp(start, end, Ease.InOut.Apply(progress));
            medal.LocalScale = Vector3.Lerp(startScale, ArrivalScale, progress);
            yield return Wait.Frame;
        }
    }
}
