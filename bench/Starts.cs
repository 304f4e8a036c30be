using System;
using System.Diagnostics;
using System.IO;
using System.Runtime;
using Desktop;
using Desktop.Graphics;
using Engine;
using Game;

namespace Bench;

/// <summary>
/// How long a returning player waits in the real window, with backend and login, and on the way into a tale and back. Aims: the title within 1 s, the map within
/// 2.5 s, the board within 0.5 s beyond its curtain, and after the title no frame with more than 33 ms of our own work.
/// </summary>
internal static class Starts
{
    private const int PlayersLevel = 4;
    private const int LongestFrame = 33;

    /// <summary>The first start finds nothing: no player, no coffer, and no notes of what the runtime will have to compile.</summary>
    public static void Run()
    {
        var home = Directory.CreateTempSubdirectory("starts-").FullName;
        foreach (var visit in new[] { "A player's first start", "A returning player" })
        {
            Console.WriteLine(visit);
            using var game = Process.Start("dotnet", ["exec", typeof(Starts).Assembly.Location, "starts", home]);
            game.WaitForExit();
        }

        Directory.Delete(home, recursive: true);
    }

    public static void Play(string folder)
    {
        EngineLog.Threshold = LogLevel.Warning;
        EngineLog.Written += static entry => Console.Error.WriteLine(entry.Message);
        var started = Process.GetCurrentProcess().StartTime.TimeOfDay;
        var options = new Options { DataFolder = folder, Map = PlayersLevel, WithTutorials = false };
        using var backend = new OwnBackend(options);
        using var window = new Window("Glimmerhold", (540, 960));
        using var graphics = new GraphicsDevice();
        var driver = new TimedGraphics(graphics);
        using var world = new World(new TimedPlatform(driver) { DataFolder = options.DataFolder });
        Window.Measure(world.Screen);
        backend.Introduce();
        FirstScene.Open(options);

        Until("the title", static () => Time.Frame > 1);
        Until("the map", static () => GameFlowAssistant.IsInit && Game.Tests.TheGame.IsOnMap);
        TalesManager.Instance.LoadIntoTale(0);
        Until("a tale", static () => TalesManager.Instance.CurrentlyInCutscene && Game.Tests.TheGame.IsAtRest);
        MessengerEvents.MainMapState.OnMapStateRequest.Broadcast();
        Until("the map again", static () => Game.Tests.TheGame.IsOnMap);
        SharedCore.Messenger.Broadcast("OpenCollections");
        Until("the wardrobe", static () => CollectionMainScreen.IsUncovered && Game.Tests.TheGame.IsAtRest);
        MessengerEvents.MainMapState.OnMapStateRequest.Broadcast();
        Until("the map from there", static () => Game.Tests.TheGame.IsOnMap);
        Level.LoadAndStartMainMapLevel(PlayersLevel, retry: false);
        Until("the start dialog", static () => Game.Tests.TheGame.IsAtRest);
        Find.First<StarLevelButton>()!.OnClick();
        Until("the first move", static () => SessionAssistant.main.IsWaitingForMove);
        world.Close();

        void Until(string what, Func<bool> isThere)
        {
            var (worst, slow) = (0.0, 0);
            for (var elapsed = 0f; !isThere(); elapsed = window.Show(world.Screen.FrameRate, static () => { }))
            {
                graphics.Begin(world.Screen);
                var (compiling, collecting) = (JitInfo.GetCompilationTime(currentThread: true), GC.GetTotalPauseDuration());
                var own = driver.OwnMilliseconds(() => world.Step(elapsed));
                (compiling, collecting) = (JitInfo.GetCompilationTime(currentThread: true) - compiling, GC.GetTotalPauseDuration() - collecting);
                graphics.End(world.Screen);
                worst = Math.Max(worst, own);
                if (own <= LongestFrame)
                    continue;
                slow++;
                Console.WriteLine(FormattableString.Invariant($"  frame {Time.Frame} took {own:0} ms, {compiling.TotalMilliseconds:0} of them for the compiler, {collecting.TotalMilliseconds:0} for the collector"));
            }

            Console.WriteLine(FormattableString.Invariant(
                $"{what} after {(WallClock.Now.TimeOfDay - started).TotalSeconds:0.00} s; {slow} frames over {LongestFrame} ms, the worst {worst:0} ms"));
        }
    }
}
