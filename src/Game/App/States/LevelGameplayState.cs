using System.Collections.Generic;
using Engine;
using SharedCore.FiniteStateMachine;

namespace Game;

/// <summary>A level is played. Asking for it again, for the next level or another try, leaves and enters it anew.</summary>
public class LevelGameplayState : CoroutineConcreteState
{
    private const float MusicFade = 1;

    private LevelProfile? lastPlayed;

    protected override void OnGameStart()
    {
        base.OnGameStart();
        MessengerEvents.Gameplay.LoadLevel.AddListener(LoadLevel);
    }

    protected override void OnGameEnd()
    {
        MessengerEvents.Gameplay.LoadLevel.RemoveListener(LoadLevel);
        base.OnGameEnd();
    }

    protected override IEnumerator<Wait> EnterStateCoroutine(State? from)
    {
        using (ControlAssistant.main.HoldUIInput())
        {
            yield return Wait.For(UIAssistant.WaitWhileAnyTweenOrAnimations());
            SessionAssistantEvents.OnLevelStartedEarlyEvent.Broadcast();
            MessengerEvents.GameEvents.OnLevelLoadingStarted.Broadcast();
            FieldAssistant.main.LevelStartSetAudio(Level.ProgressionIsMainPath());
            var session = SessionAssistant.main;
            session.Enabled = false;
            var building = BeginBoard();
            yield return Wait.For(building);
            if (building.Status == RoutineStatus.Failed && lastPlayed != null)
            {
                // The log says what is wrong with the level. The player goes on with the one before it.
                LevelProfile.Main = lastPlayed;
                building = BeginBoard();
                yield return Wait.For(building);
            }

            session.Enabled = true;
            if (building.Status == RoutineStatus.Failed)
                yield break;
            lastPlayed = LevelProfile.Main;
            FieldAssistant.main.CountGame();
            SessionAssistantEvents.OnLevelStarted.Broadcast();
            session.StartSession();
            UIAssistant.main.ShowDialog("Field");
            GameCamera.main.MoveCameraOutsideTheField();
            yield return Wait.Frame;
        }

        FieldAssistant.main.StartRoutine(FieldAssistant.main.ContinueLevelLoadingAfterLoadingScreen());
    }

    protected override IEnumerator<Wait> ExitStateCoroutine(State to)
    {
        AudioAssistant.FadeMusicInOut(0, MusicFade);
        yield return Wait.Seconds(MusicFade);
        yield return Wait.For(UIAssistant.WaitWhileAnyTweenOrAnimations(waitFrameBefore: true));
        UIAssistant.main.HideDialog("Field");
        FieldAssistant.main.RemoveField();
        ContentAssistant.main!.UnloadResourceCategories(FieldAssistant.main.GameBoardResourceCategories);
        yield return Wait.Frame;
        Assets.FreeUnused();
    }

    protected override IEnumerator<Wait> ReenterCoroutine()
    {
        yield return Wait.For(ExitStateCoroutine(this));
        yield return Wait.For(EnterStateCoroutine(this));
    }

    private static Routine BeginBoard()
    {
        SessionAssistant.main.Reset();
        SessionAssistant.main.InitializeRandomGenerator();
        return FieldAssistant.main.StartRoutine(FieldAssistant.main.CreateField());
    }

    /// <summary>The player sees what another try is about, and begins it when ready.</summary>
    private static void LoadLevel() => Level.LoadAndStartMainMapLevel(LevelProfile.Main!.level, retry: true);
}
