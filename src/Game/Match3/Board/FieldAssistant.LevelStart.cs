using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>What else there is to do when a level begins.</summary>
public partial class FieldAssistant
{
    private const float MapMusicFade = 1;

    /// <summary>An attempt counts from its beginning, so that leaving the game does not undo it.</summary>
    public void CountGame()
    {
        ApiManager.UserData.CountGame(LevelProfile.Main!.level);
        ApiManager.SaveLocal();
        Level.LastLevelTappedWasMainPath = Level.ProgressionIsMainPath();
    }

    /// <summary>The sounds of the map make room for those of the level.</summary>
    public void LevelStartSetAudio(bool isMainPath)
    {
        if (isMainPath)
            AudioAssistant.FadeMusicInOut(0, MapMusicFade);
        AudioAssistant.main.SubtractAudioSFXgroup(AudioAssistant.AudioGroup.map);
        AudioAssistant.main.AddAudioSFXgroup(AudioAssistant.AudioGroup.gameplay);
    }

    /// <summary>The board comes into view when nothing covers it any more, and the turns begin.</summary>
    public IEnumerator<Wait> ContinueLevelLoadingAfterLoadingScreen()
    {
        do
            yield return Wait.Frame;
        while (UIAssistant.main.GetDialogPanelWithName("Loading") is var curtain && curtain != null && curtain.SceneObject.Active);
        yield return Wait.For(GameCamera.main.ShowFieldWithTransitionRoutine());
        SessionAssistant.main.StartGameRoutine();
        ApiManager.SaveLocal();
    }
}
