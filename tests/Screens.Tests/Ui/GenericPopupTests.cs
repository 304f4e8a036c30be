using System.Collections.Generic;
using Engine;

namespace Game.Tests.Ui;

public class GenericPopupTests : GalleryTest
{
    private static readonly List<string> heard = [];

    [Fact]
    public void EachTemplateGetsADialogOfItsOwnAndWhatItWasShownWith()
    {
        heard.Clear();
        var template = new SceneObject("Offer", Find.Tagged("UI")!.Transform) { Active = false };
        template.AddComponent<Offer>();
        UIAssistant.main.ShowGenericPopup(template, "half price");
        Step(10);
        UIAssistant.main.HideGenericPopup();
        Step(10);
        UIAssistant.main.ShowGenericPopup(template, "free");
        UIAssistant.main.ShowGenericPopup((SceneObject?)null);
        Step(10);
        Assert.Equal(["half price", "closed", "free"], heard);
        Assert.Equal(2, TakeErrors().Count);
        Assert.Single(Find.Object("GenericPopup")!.GetComponentsInChildren<Offer>());

        // The next event's popup does not show what this one's did.
        var other = new SceneObject("Gift", Find.Tagged("UI")!.Transform) { Active = false };
        other.AddComponent<Offer>();
        UIAssistant.main.HideGenericPopup();
        Step(10);
        UIAssistant.main.ShowGenericPopup(other, "a gift");
        Step(10);
        Assert.StartsWith("Gift", Assert.Single(Find.Object("GenericPopup")!.GetComponentsInChildren<Offer>()).Name);
    }

    private sealed class Offer : SkinnableDialogParams
    {
        public override void ShowScreen(object?[] input)
        {
            heard.Add((string)input[0]!);
            ScreenOnClosed = () => heard.Add("closed");
        }
    }
}
