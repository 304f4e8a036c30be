using System;
using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>Screens that come between others: the one that hides a change of world, and the banner after a win.</summary>
public partial class UIAssistant
{
    [Content]
    private GameSuccessBanner GameSuccessBannerRef;

    /// <summary>Made for the first win, and kept.</summary>
    private GameSuccessBanner? _gameSuccessBanner;

    public bool IsLoadingScreenOrAnimating => animationCount >= 1 || CurrentDialogName is "Loading" or "LoadingTales";

    /// <summary>Does something that the player should not watch.</summary>
    public void DoWithLoadingScreen(string LoadingScreenName, Action? doThis, params object?[] dialogInput) =>
        StartRoutine(DoWithLoadingScreenCoroutine(LoadingScreenName, doThis, dialogInput));

    public IEnumerator<Wait> DoWithLoadingScreenCoroutine(string LoadingScreenName, Action? doThis, params object?[] dialogInput)
    {
        ShowDialog(LoadingScreenName, dialogInput);
        yield return Wait.For(WaitWhileAnyTweenOrAnimations());
        try
        {
            doThis?.Invoke();
        }
        finally
        {
            HideDialog(LoadingScreenName);
        }

        yield return Wait.For(WaitWhileAnyTweenOrAnimations());
    }

    /// <summary>Lasts as long as the banner is there. It counts as an animation, so that others wait for it too.</summary>
    public IEnumerator<Wait> ShowGameSuccessBanner()
    {
        var canvas = Find.Tagged("UI");
        if (_gameSuccessBanner == null)
        {
            if (GameSuccessBannerRef == null || canvas == null)
                yield break;
            _gameSuccessBanner = Instantiate(GameSuccessBannerRef, canvas.Transform);
        }

        var banner = _gameSuccessBanner;
        using var shown = CountAnimation();
        banner.SceneObject.Active = true;
        banner.Transform.SetAsLastSibling();
        try
        {
            yield return Wait.Seconds(banner.BannerShowDuration);
        }
        finally
        {
            if (banner != null)
                banner.SceneObject.Active = false;
        }
    }
}

/// <summary>What the player sees right after a win.</summary>
public sealed class GameSuccessBanner : Component
{
    /// <summary>In seconds.</summary>
    public float BannerShowDuration { get; set; } = 4;
}
