using System;
using System.Collections.Generic;
using System.Linq;
using Engine;

namespace Game.Tests.Ui;

/// <summary>The screens that players see, opened as the gallery opens them.</summary>
public class ScreensTests : GalleryTest
{
    [Fact]
    public void EveryScreenOfTheGalleryOpensAndLeavesNothingLocked()
    {
        var menu = Find.Object("Menu")!;
        foreach (var button in menu.GetComponentsInChildren<Button>())
        {
            Touch(button);
            Assert.True(UIAssistant.IsAnyTweenOrAnimations() || !ControlAssistant.main.UIinputEnabled(), button.Name);
            Step(300);
            for (var i = 0; i < 5 && UIAssistant.main.ActivePanels.Count > 0; i++)
            {
                World.Input.Press(Key.Escape);
                Step();
                World.Input.Release(Key.Escape);
                Step(120);
            }

            Assert.True(UIAssistant.main.ActivePanels.Count == 0, $"{button.Name} cannot be left with the back key");
            AssertRest();
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void AfterAnyOrderOfScreensNothingIsLocked(int seed)
    {
        string[] names = ["SettingsDialog", "GetLivesDialog", "Loading", "NotificationPermissionDialog", "UpdateOptional", "Darkener"];
        var ui = UIAssistant.main;
        var chance = new Random(seed);
        for (var i = 0; i < 40; i++)
        {
            var name = names[chance.Next(names.Length)];
            Action[] steps =
                [() => ui.ShowDialog(name), () => ui.ShowPopup(name), () => ui.HidePopup(name), ui.ShowPreviousDialog, ui.HideCurrentPopup];
            steps[chance.Next(steps.Length)]();
            Step(chance.Next(20));
        }

        ui.ShowDialog("SettingsDialog");
        Step(60);
        AssertRest();
        Assert.Equal(["SettingsDialog"], ui.ActivePanels.Select(panel => panel.Name));
    }

    [Fact]
    public void ItGetsDarkOnceHoweverManyDialogsLieOverEachOther()
    {
        UIAssistant.main.ShowDialog("SettingsDialog");
        Step(60);
        StandardDialog.Show("over", "it", showCloseButton: false, "OK");
        Step(60);
        Assert.Equal([0, 0.5f], Shades());

        // Enter presses the button on top.
        World.Input.Press(Key.Enter);
        Step();
        World.Input.Release(Key.Enter);
        Step(60);
        Assert.Equal([0.5f], Shades());
        UIAssistant.main.ShowPreviousDialog();
        Step(60);
        Assert.Empty(Shades());

        static IEnumerable<float> Shades() =>
            Find.All<CanvasGroup>().Where(group => group.Name.EndsWith("shade")).Select(group => group.Alpha).Order();
    }

    private static void AssertRest() => Assert.Equal(
        (0, 0, true, false),
        (UIAssistant.animationCount, ControlAssistant.main._uiBlockingRequests, ControlAssistant.main.AllInputEnabled,
            UIAssistant.IsAnyLoadingOperations()));

    /// <summary>With a finger, as players do.</summary>
    private void Touch(Button button)
    {
        var seen = button.GetComponentInParent<Canvas>()!.Root.Camera!.WorldToScreen(button.Transform.Position);
        World.Input.Move(new(seen.X, seen.Y));
        World.Input.Press(MouseButton.Left);
        Step();
        World.Input.Release(MouseButton.Left);
        Step(5);
    }
}
