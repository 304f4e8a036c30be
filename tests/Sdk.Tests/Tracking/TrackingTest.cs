using System;
using System.IO;
using Engine;
using Engine.Tests.Assets;
using Microsoft.Extensions.Time.Testing;
using Newtonsoft.Json.Linq;
using Vandrel.KZ.Core.Net;
using Vandrel.KZ.Core.Persistence;
using Vandrel.KZ.General.Traits;
using Vandrel.KZ.Mediator.Controller;
using Vandrel.KZ.Mediator.LogonStrategy;
using Vandrel.KZ.Tools;

namespace Sdk.Tests.Tracking;

/// <summary>A device with traits and a clock that stands still, on which the program can end and start again.</summary>
public abstract class TrackingTest : ContentTest, IDeviceIdentity
{
    protected const string App = "6f2c1f3e-0d0b-4a55-9d55-0c4bb1f0a001";

    protected TrackingTest() : base(new Platform { DataFolder = Directory.CreateTempSubdirectory("tracking").FullName }) =>
        Clock = HoldClock(DateTimeOffset.Parse("2024-03-01T10:00:00+05:30").ToUniversalTime());

    public string DeviceId => "this-device";

    public string DeviceIdKind => "RUID";

    protected FakeTimeProvider Clock { get; }

    protected Switchboard Server { get; private set; } = new();

    protected TraitsController Traits { get; private set; } = null!;

    /// <summary>The sections of the settings, for the next start.</summary>
    protected string Settings { get; set; } = "";

    public override void Dispose()
    {
        var folder = World.Platform.DataFolder;
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Ends the run, if there is one, and begins another.</summary>
    protected void Start(TimeSpan after = default, Action? between = null)
    {
        var helper = SdkHelper.Create();
        World.SetFocus(false);
        EngineObject.Destroy(helper);
        Step();
        World.SetFocus(true);
        between?.Invoke();
        Clock.Advance(after);

        SdkHelper.Create();
        InternetConnectionChecker.Instance.SetOnline(false);
        Write(("data/KZSettings.data", $"Settings\n  general\n    appIdString {App}\n{Settings}"));
        BaseController.LoadSettings();
        Server = new Switchboard();
        Traits = new TraitsController(this);
        Build();
    }

    /// <summary>The controllers that the test needs beside the traits.</summary>
    protected virtual void Build() { }

    /// <summary>Runs frames, and advances the clock with them.</summary>
    protected void Pass(double seconds)
    {
        for (var passed = 0.0; passed < seconds; passed += 0.0625)
        {
            Clock.Advance(TimeSpan.FromSeconds(0.0625));
            Step(elapsed: 0.0625f);
        }
    }

    /// <summary>Checks that the next call is made after so many seconds, and not before.</summary>
    protected void AssertSilentFor(double seconds)
    {
        Pass(seconds - 0.5);
        Assert.Null(Server.Open);
        Pass(1);
        Assert.NotNull(Server.Open);
    }

    protected static void WriteFile(string path, string json) =>
        PersistenceManager.Save(serializeTypes: false, path, App, new JRaw(json));
}
