using System.Collections.Generic;
using Engine;
using SharedCore.FiniteStateMachine;

namespace Game;

/// <summary>A level is played. Asking for it again, for the next level or another try, leaves and enters it anew.</summary>
public class LevelGameplayState : CoroutineConcreteState
{
    private const float MusicFade = 1;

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
            FieldAssistant.main.CountGame();
            FieldAssistant.main.LevelStartSetAudio(Level.ProgressionIsMainPath());
            var session = SessionAssistant.main;
            session.Enabled = false;
            session.Reset();
            session.InitializeRandomGenerator();
            yield return Wait.For(FieldAssistant.main.CreateField());
            SessionAssistantEvents.OnLevelStarted.Broadcast();
            session.Enabled = true;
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

    /// <summary>The player sees what another try is about, and begins it when ready.</summary>
    private static void LoadLevel() => Level.LoadAndStartMainMapLevel(LevelProfile.Main!.level, retry: true);
}
