using System.Collections.Generic;
using Engine;

namespace Game.Tests.Ui;

public class MessageTests : GalleryTest
{
    private readonly List<string> heard = [];

    [Fact]
    public void AMessageIsAnsweredOnceAndMayLeadToAnother()
    {
        StandardDialog.OnClosedBroadcast.AddListener(() => heard.Add("closed"));
        StandardDialog.Show("one", "first", true, "Yes", () =>
        {
            heard.Add("yes");
            StandardDialog.Show("two", "second", false, "Fine", () => heard.Add("fine"), () => heard.Add("never"));
        });
        Step(60);
        var ok = Find.Object("Ok")!.GetComponent<FrameGatedButton>()!;
        ok.InvokeButton();
        ok.InvokeButton();
        Step(60);
        Assert.Equal(("two", "second", "Fine"), (TextOf("Title"), TextOf("Words"), TextOf("Ok/Label")));
        Assert.Null(Find.Object("Panel/Close"));
        Press("Ok");
        Assert.Equal(["closed", "yes", "closed", "fine"], heard);
        Assert.Equal((false, StandardDialog.OK, "", 0),
            (StandardDialog.IsOpen, StandardDialog.action, UIAssistant.main.CurrentPopupName, UIAssistant.main.ActivePanels.Count));
    }

    [Fact]
    public void AMessageAsAPageLeadsBackAndARoutineWaitsForItsEnd()
    {
        UIAssistant.main.ShowDialog("SettingsDialog");
        Step(30);
        StandardDialog.ShowDialog("page", "", true, "Yes", null, () => heard.Add("no"));
        Step(30);
        Assert.Equal("uiStack=,SettingsDialog,StandardDialog", UIAssistant.main.GetUiStack());
        Press("StandardDialog/Panel/Close");
        Assert.Equal(["no"], heard);
        Assert.Equal(StandardDialog.CLOSE, StandardDialog.action);
        Assert.True(UIAssistant.main.IsDialogPanelOnTheScreen("SettingsDialog"));

        var routine = UIAssistant.main.StartRoutine(StandardDialog.ShowRoutine("wait", "", false, "Yes"));
        Step(60);
        Assert.True(routine.IsRunning);
        Press("Ok");
        Assert.False(routine.IsRunning);
    }
}
