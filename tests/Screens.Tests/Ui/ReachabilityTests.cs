using System.Collections.Generic;
using Engine;
using Vandrel.KZ;

namespace Game.Tests.Ui;

public class ReachabilityTests() : GameTest(withGameContent: true)
{
    [Theory]
    [InlineData(true, false, "succeeded")]
    [InlineData(false, false, "failed Oops!")]
    [InlineData(true, true, "failed")] // The player declines to sign in.
    public void ReachabilityFlowNeedsTheServerAndIfRequestedASignIn(bool answers, bool needsFriends, string expected)
    {
        if (answers)
            GoOnline();
        World.Scenes.Load("gallery/dialogs", replace: true);
        Step(60);
        if (!KZApi.IsInit)
            KZApi.Init(new NoProfile());

        List<string> heard = [];
        UIAssistant.main.DoBackendReachabilityPagesFlow(
            _ => heard.Add("succeeded"), () => heard.Add("failed"), isShowConnectionPopup: true, needsFriends, signInSource: 1);
        Assert.False(ControlAssistant.main.AllInputEnabled);
        if (needsFriends)
        {
            StepUntil(static () => UIAssistant.main.IsDialogPanelOnTheScreen("FBConnectDialog") && UIAssistant.animationCount == 0);
            Find.Object("FBConnectDialog/Panel/Close")!.GetComponent<FrameGatedButton>()!.InvokeButton();
        }

        StepUntil(() => heard.Count > 0);
        Step(90);
        if (StandardDialog.IsOpen)
            heard.Add(Find.Object("Title")!.GetComponent<Text>()!.Value);
        Assert.Equal(expected, string.Join(' ', heard));
        Assert.True(ControlAssistant.main.AllInputEnabled);
    }

    private sealed class NoProfile : IPlayerProfile
    {
        public bool Merge(IPlayerProfile serverSave) => false;
    }
}
