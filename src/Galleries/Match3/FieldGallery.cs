namespace Game;

/// <summary>A level with everything around its board: to look at what the player sees.</summary>
public sealed class FieldGallery : Component
{
    [Content]
    private int level = 1;

    /// <summary>0 for as many as the level gives.</summary>
    [Content]
    private int moves;

    [Content]
    private bool playsItself = true;

    protected override IEnumerator<Wait> OnStartedRoutine()
    {
        Level.LoadMainMapLevel(level);
        AudioAssistant.main.AddAudioSFXgroup(AudioAssistant.AudioGroup.gameplay);
        var session = SessionAssistant.main;
        session.Reset();
        if (moves > 0)
            session.movesCount = moves;
        yield return Wait.For(FieldAssistant.main.CreateField());
        session.StartSession();
        UIAssistant.main.ShowDialog("Field");
        yield return Wait.Frame;
        yield return Wait.For(GameCamera.main.ShowFieldWithTransitionRoutine());
        session.isAutoplay = playsItself;
        Level.IsShowPgbSelectionDialog = false;
        session.StartGameRoutine();
    }
}
