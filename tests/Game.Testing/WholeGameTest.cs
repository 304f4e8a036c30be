using Engine;

namespace Game.Tests;

/// <summary>The game as the program runs it, for a new player.</summary>
public abstract class WholeGameTest() : GameTest(withGameContent: true)
{
    protected static SessionAssistant Session => SessionAssistant.main;

    protected static string TextOf(string path) => Find.Object(path)!.GetComponent<Text>()!.Value;

    /// <summary>Lasts until the profile is there. The first level is asked for after that.</summary>
    protected void Open(int level)
    {
        LevelSequence.First = level;
        World.Scenes.Load("game", replace: true);
        Await(() => ApiManager.IsInit);
    }

    /// <summary>Until the next attempt waits for its first move.</summary>
    protected void StepIntoLevel()
    {
        var before = Session.levelsStarted;
        StepUntil(() => Session.levelsStarted > before && Session.IsWaitingForMove);
    }

    /// <summary>With the last move, so that no fireworks have to be waited for.</summary>
    protected void Win()
    {
        foreach (var target in LevelProfile.Main!.GetCollectionTargets())
            Session.IncrementCollectionCount(target.type, target.count);
        PlayLastMoveUntil("EndLevelPassedDialog");
    }

    protected void PlayLastMoveUntil(string dialog)
    {
        Session.movesCount = 1;
        Session.isAutoplay = true;
        StepUntilShown(dialog);
        Session.isAutoplay = false;
    }

    protected void Press(string button)
    {
        Find.Object(button)!.GetComponent<FrameGatedButton>()!.InvokeButton();
        Step(60);
    }

    protected void StepUntilShown(string dialog) => StepUntil(() => UIAssistant.main.IsDialogPanelOnTheScreen(dialog));
}
