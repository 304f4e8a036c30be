using System;
using System.Collections.Generic;
using System.Linq;
using Engine;
using Game;
using Game.Tests;
using Tessary.Utils;

namespace Bench;

/// <summary>
/// Follows the tutorials, lets the game choose its moves, and mostly takes the way that a screen suggests. In between it tries
/// whatever else can be pressed.
/// </summary>
internal sealed class CuriousPlayer(Random chance)
{
    private const int FramesBetweenTouches = 20;

    private readonly Queue<string> lately = [];
    private IEnumerator<bool>? gesture;

    private static UIAssistant Screens => UIAssistant.main;

    /// <summary>Call it before each frame.</summary>
    public void Act()
    {
        if (!GameFlowAssistant.IsInit || !ApiManager.IsInit || SessionAssistant.main == null)
            return;
        if (gesture?.MoveNext() != true)
            gesture = Choose().Concat(Enumerable.Repeat(true, FramesBetweenTouches)).GetEnumerator();
    }

    public override string ToString() => string.Join(", ", lately);

    private static IEnumerable<bool> Swipe(int2 from, int2 to)
    {
        Mouse.PointAt(Slot.GetSlot(from)!);
        World.Current.Input.Press(MouseButton.Left);
        yield return true;
        Mouse.PointAt(Slot.GetSlot(to)!);
        yield return true;
        World.Current.Input.Release(MouseButton.Left);
    }

    private static IEnumerable<bool> PressBackKey()
    {
        World.Current.Input.Press(Key.Escape);
        yield return true;
        World.Current.Input.Release(Key.Escape);
    }

    private static Control? Suggested() =>
        (Screens.isThereAnyPopup() ? Screens.CurrentPopup : Screens.CurrentDialog) is { } top && Screens.GetDialogPanel(top) is DialogPanel panel
            ? panel.PrimaryButton
            : Find.Object("RegionLevelButton") is SceneObject level ? level.GetComponentInChildren<Button>() : null;

    private IEnumerable<bool> Choose()
    {
        var guide = Find.First<TutorialGuide>();
        var isPlaying = guide == null && SessionAssistant.main.IsPlaying && Screens.CurrentDialogName == "Field" && !Screens.isThereAnyPopup();
        SessionAssistant.main.isAutoplay = isPlaying;
        if (guide != null)
            return Follow(guide);
        if (isPlaying)
            return [];

        // The pretend store would give gold without end, and the table would say nothing.
        if (Screens.CurrentPopupName == "PretendStoreSheet" || Screens.CurrentDialogName == "PretendStoreSheet")
            return PressBackKey();

        // Without a life or the gold for something, all that is suggested leads deeper into the shop.
        var isPoor = ApiManager.Instance.Lives == 0 || Screens.StackContainsDialog("GetGoldDialog") || Screens.StackContainsDialog("BuyBoostDialog");
        if (isPoor && Screens.CurrentDialog != null && chance.Next(2) == 0)
            return PressBackKey();
        var suggested = Suggested();
        return chance.Next(10) switch
        {
            < 5 when suggested != null && suggested.IsActiveAndEnabled => Tap(suggested.Transform),
            5 when Screens.CurrentDialog != null => PressBackKey(),
            _ => TapAny(),
        };
    }

    private IEnumerable<bool> Follow(TutorialGuide guide) =>
        guide.Step.swap is [var from, var to] ? Swipe(from.Coord, to.Coord)
        : guide.Transform.Find("Hand") is Transform hand && hand.SceneObject.ActiveInHierarchy ? Tap(hand)
        : TapAny();

    private IEnumerable<bool> TapAny()
    {
        var buttons = Find.All<Button>().FindAll(static button => button.IsUsable && button.GetComponentInParent<Canvas>() != null);
        return buttons.Count == 0 ? [] : Tap(buttons[chance.Next(buttons.Count)].Transform);
    }

    /// <summary>With the pointer, so that whatever lies over it has its say.</summary>
    private IEnumerable<bool> Tap(Transform thing)
    {
        lately.Enqueue(thing.Name);
        if (lately.Count > 6)
            lately.Dequeue();
        World.Current.Input.Move(Mouse.PlaceOf(thing));
        yield return true;
        Mouse.Click();
    }
}
