using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>What a level asks for, before its first move. Nothing can be touched until it has come to rest.</summary>
public sealed class StartLevelDialog : Component
{
    /// <summary>Keeps the player's hand off the screen that the dialog is about to cover.</summary>
    private static Claims.Claim? input;

    [Required]
    private Text titleText;

    [Required]
    private Text movesText;

    /// <summary>Those that the player already has on the level, from left to right.</summary>
    [Required]
    private List<SceneObject> stars = [];

    [Required]
    private Button ButtonPlay;

    /// <summary>Closes the dialog.</summary>
    [Required]
    public Button ButtonX;

    public static void ShowDialogAndLockInput(string dialogName)
    {
        // Nobody would give the claim back for a dialog that never comes.
        if (!UIAssistant.main.HasDialog(dialogName))
            return;
        UIAssistant.main.ShowDialog(dialogName);
        input ??= ControlAssistant.main.HoldUIInput();
    }

    protected override void OnEnabled()
    {
        var level = LevelProfile.Main!;
        titleText.Value = Level.GetTitle(level.level);
        movesText.Value = Texts.Get("start.moves").Replace("{[MOVES]}", level.limit.ToString());
        for (var i = 0; i < stars.Count; i++)
            stars[i].Active = i < ApiManager.UserData.GetStarCount(level.level);
        ButtonX.Interactable = ButtonPlay.Interactable = false;
        StartRoutine(WaitUntilOpen());
    }

    protected override void OnDisabled() => ReleaseInput();

    private static void ReleaseInput()
    {
        input?.Dispose();
        input = null;
    }

    private IEnumerator<Wait> WaitUntilOpen()
    {
        yield return Wait.Frame;
        while (UIAssistant.animationCount > 0)
            yield return Wait.Frame;
        ButtonX.Interactable = ButtonPlay.Interactable = true;
        ReleaseInput();
    }
}
