using System;
using System.Linq;
using Engine;

namespace Game.Tests.Ui;

/// <summary>The screens that players see, opened as the gallery opens them.</summary>
public class ScreensTests : GameTest
{
    public ScreensTests()
        : base(withGameContent: true)
    {
        World.Scenes.Load("gallery/dialogs", replace: true);
        Step(30);
    }

    public override void Dispose()
    {
        AudioAssistant.Instance.IntentionalDestroy = true;
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    [Fact]
    public void EveryScreenOfTheGalleryOpensAndLeavesNothingLocked()
    {
        var menu = Find.Object("Menu")!;
        foreach (var button in menu.GetComponentsInChildren<Button>().Select(button => button.Name))
        {
            Press(button);
            Assert.True(UIAssistant.main.ActivePanels.Count > 0 || ControlAssistant.main.UIinputEnabled() == false, button);
            Step(300);
            for (var i = 0; i < 5 && UIAssistant.main.ActivePanels.Count > 0; i++)
            {
                World.Input.Press(Key.Escape);
                Step();
                World.Input.Release(Key.Escape);
                Step(120);
            }

            Assert.True(UIAssistant.main.ActivePanels.Count == 0, $"{button} cannot be left with the back key");
            AssertRest();
        }
    }

    private static void AssertRest() => Assert.Equal(
        (0, 0, true, false),
        (UIAssistant.animationCount, ControlAssistant.main._uiBlockingRequests, ControlAssistant.main.AllInputEnabled,
            UIAssistant.IsAnyLoadingOperations()));

    /// <summary>With a finger, as players do.</summary>
    private void Press(string button)
    {
        var place = Find.Object(button)!.RectTransform;
        var seen = place.SceneObject.GetComponentInParent<Canvas>()!.Root.Camera!.WorldToScreen(place.Position);
        World.Input.Move(new(seen.X, seen.Y));
        World.Input.Press(MouseButton.Left);
        Step();
        World.Input.Release(MouseButton.Left);
        Step(20);
    }
}
