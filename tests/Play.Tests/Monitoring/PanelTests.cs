using System.Collections.Generic;
using System.Linq;
using System.Threading.Tasks;
using Engine;
using Vandrel.KZ;
using Vandrel.KZ.Mediator.Monitoring;
using Vandrel.KZ.Mediator.Monitoring.Logger;
using Vandrel.KZ.Mediator.Utils;
using Vandrel.KZ.Tools;
using static Vandrel.KZ.Mediator.Monitoring.MonitoringDisplay;

namespace Game.Tests.Play.Monitoring;

public class PanelTests : PanelTest
{
    [Fact]
    public void PanelOpensOnlyAfterTheSwipesAndThePassword()
    {
        Begin();
        KZMonitoring.DisallowMonitoring();
        MakeOpeningSwipes();
        Assert.Null(Find.First<MonitoringLogin>());

        KZMonitoring.AllowMonitoring();
        MakeOpeningSwipes();
        MakeOpeningSwipes();
        Assert.Single(Find.All<MonitoringLogin>());
        Click("Password");
        Write("guess");
        Assert.Equal((false, "Invalid password!"), (IsOpen, TextOf("Answer")));
        Write(Password);
        Assert.True(IsOpen);
        Show(MonitoringDisplay.MonitoringMode.Debug);
        Assert.Equal((true, true), Switches());

        Click("Close");
        Restart();
        Begin();
        MakeOpeningSwipes();
        Assert.True(IsOpen);
        Show(MonitoringDisplay.MonitoringMode.Debug);
        Click("Stop");
        Assert.Equal((false, false, false), (IsOpen, KZMonitoring.IsLoggingEnabled, KZMonitoring.IsMeasuringEnabledOnStart));
        MakeOpeningSwipes();
        Write(Password);
        Assert.Equal((true, true), Switches());

        static (bool Measuring, bool Logging) Switches() => (IsOn("Measuring"), IsOn("Logging"));

        static bool IsOn(string toggle) => Find.Object(toggle)!.GetComponent<Toggle>()!.IsOn;
    }

    [Fact]
    public void OpenPanelKeepsKeysAndClicksFromTheGame()
    {
        Begin();
        UIAssistant.main.ShowPopup("SettingsDialog");
        Step(90);
        var wayOut = Mouse.PlaceOf(Find.Object("SettingsDialog/Panel/Close")!.Transform);
        var shortcut = new SceneObject("shortcut").AddComponent<Shortcut>();
        MakeOpeningSwipes();
        Hit(Key.E);
        Write(Password);
        Hit(Key.E);
        Assert.Equal(0, shortcut.Uses);
        PressBack();
        World.Input.Move(wayOut);
        Mouse.Click();
        Step(90);
        Assert.Equal((true, true), (IsOpen, UIAssistant.main.IsDialogPanelOnTheScreen("SettingsDialog")));
        Click("Foot/Close");
        Hit(Key.E);
        Assert.Equal(1, shortcut.Uses);
        PressBack();
        Assert.False(UIAssistant.main.IsDialogPanelOnTheScreen("SettingsDialog"));
    }

    [Fact]
    public void FieldOfThePanelStaysFocusedWhenADialogOpensBelow()
    {
        Begin();
        OpenPanel();
        Show(MonitoringMode.Contexts);
        var field = Row<TraitSceneObject>("PlayerProfile.InstallCampaign:").GetComponentInChildren<InputField>()!;
        Click(field);
        World.Input.Type("4");
        Step();
        UIAssistant.main.ShowPopup("SettingsDialog");
        Step(90);
        Assert.True(Focus.Current == field);
        World.Input.Type("5");
        Step();
        Hit(Key.Enter);
        Assert.Equal("45", KZTraitsGenerated.PlayerProfile.InstallCampaign);
    }

    [Fact]
    public void PanelShowsNoValuesBeforeTheSdkHasStarted()
    {
        Begin();
        OpenPanel();
        Click("Foot/Close");
        SdkState.IsInit = false;
        Find.First<MonitoringDisplay>()!.Open();
        Click("Refresh");
        Assert.Equal(["Please initialize SDK before getting values"], Find.All<TextSceneObject>().Select(line => line.Text.Value));
        SdkState.IsInit = true;
        Click("Refresh");
        Assert.Equal((0, true), (Find.All<TextSceneObject>().Count, Find.All<GeneralProperty>().Count > 0));
    }

    [Fact]
    public void LogRowShowsALongMessageOnSeveralLines()
    {
        Begin();
        OpenPanel();
        EngineLog.Info("2026-12-24T18:00:00+01:00 [KZ] LanternController::LightTheThird: the third lantern would not burn.");
        Show(MonitoringMode.Logger);
        Step(5);
        var line = Find.All<LogTextItem>().SelectMany(static row => row.GetComponentsInChildren<Text>()).Single(static text => text.Value.Contains("the third lantern"));
        Assert.InRange(line.ShownExtent.Y, line.ShownSize * 2, line.RectTransform.Rect.Height);
    }

    [Fact]
    public void PanelDoesNotGrowWithTheTabsShownAndLinesLogged()
    {
        Begin();
        OpenPanel();
        Change(30);
        var size = Size();
        Change(70);
        Assert.Equal(size, Size());

        void Change(int tabs)
        {
            for (var i = 0; i < tabs; i++)
            {
                Show((MonitoringMode)(i % 15));
                Parallel.For(0, 50, line => EngineLog.Info($"line {line}"));
            }

            Show(MonitoringMode.Logger);
            Step(30);
        }

        static (int Rows, int Listeners, int Lines) Size()
        {
            var logger = KZMonitoring.MonitorLogger!;
            return (
                Find.First<MonitoringDisplay>()!.GetComponentsInChildren<PoolObject>(includeInactive: true).Count,
                Reflector.GetInstanceValue<System.Delegate>(logger, nameof(MonitorLogger.Logged))!.GetInvocationList().Length,
                logger.AllLogs.Count);
        }
    }

    private sealed class Shortcut : Component
    {
        [Runtime]
        public int Uses { get; private set; }

        protected override void OnFrame() => Uses += Input.WasPressed(Key.E) ? 1 : 0;
    }
}
