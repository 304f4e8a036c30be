using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using Backend;
using Engine;
using Game;
using Game.Tests;
using Microsoft.Extensions.Time.Testing;
using SharedCore;
using Vandrel.KZ.General;

namespace Bench;

/// <summary>
/// A curious new player goes through the levels in sittings, over days of a moved clock; between two the game is closed or
/// killed, and now and then the backend is gone. Aims: the game never gets stuck and never complains. The table is for designers.
/// </summary>
internal sealed class Journey(string home, Uri backend, int seed)
{
    private const float Frame = 1 / 30f;
    private const int AttemptsInASitting = 5;

    /// <summary>Frames in which some attempt must end. Waiting for lives is done between the sittings.</summary>
    private const int Patience = 30 * 60 * 20;

    private static readonly Uri Nowhere = new("http://127.0.0.1:1/");

    /// <summary>Each seed begins on another day, and so meets other events.</summary>
    private readonly FakeTimeProvider clock = new(WallClock.UtcNow.AddDays(seed));

    private readonly Random chance = new(seed);
    private readonly Dictionary<string, int> complaints = [];
    private readonly HashSet<string> seen = [];
    private readonly List<string> firstSeen = [];
    private CuriousPlayer? hand;
    private int attempts;

    public static void Run(int lastLevel, int seed)
    {
        ContentTypes.Add(typeof(Glimmerhold).Assembly);
        GameLayers.Define();
        var home = Directory.CreateTempSubdirectory("journey-").FullName;
        using (var backend = LocalBackend.Start(new BackendOptions(Path.Combine(home, "backend"))))
            new Journey(home, backend.Address, seed).Travel(lastLevel);
        Directory.Delete(home, recursive: true);
    }

    private void Travel(int lastLevel)
    {
        (WallClock.Source, EngineLog.Threshold) = (clock, LogLevel.Warning);
        EngineLog.Written += Note;
        UIAssistant.onShowDialog += See;
        UIAssistant.onShowPopup += See;
        Console.WriteLine("  day level attempts  gold cherries  first seen");
        for (var level = 1; level <= lastLevel; clock.Advance(TimeSpan.FromHours(chance.Next(3, 14))))
            level = Sit(isOnline: level == 1 || chance.Next(6) > 0, lastLevel);
        foreach (var (complaint, count) in complaints)
            Console.WriteLine($"{count} times: {complaint}");
    }

    /// <returns>The level that the player has come to.</returns>
    private int Sit(bool isOnline, int lastLevel)
    {
        var world = new World(new Platform { DataFolder = home });
        Messenger.Cleanup();
        Settings.Load()!.Use(isOnline ? backend : Nowhere);
        world.Scenes.Load("boot", replace: true);
        hand = new CuriousPlayer(chance);
        var (ended, quiet) = (0, 0);
        SessionAssistantEvents.LevelEndedEvent.AddListener(isWon =>
        {
            (ended, quiet) = (ended + 1, 0);
            Report(isWon);
        });
        while (!world.HasQuit && !(ApiManager.IsInit && IsTired()))
        {
            if (++quiet > Patience)
                throw new TimeoutException($"Stuck in {Whereabouts()}, after {hand}");
            hand.Act();
            clock.Advance(TimeSpan.FromSeconds(Frame));
            world.Step(Frame);
        }

        var level = ApiManager.Instance.CurrentLevel;
        if (chance.Next(3) == 0)
            Kill(world);
        world.Close();
        return level;

        bool IsTired() => TheGame.Flow.CurrentState is MainMapState
            && (ended >= AttemptsInASitting || ApiManager.Instance.Lives == 0 || ApiManager.Instance.CurrentLevel > lastLevel);
    }

    private static string Whereabouts() =>
        $"{TheGame.Flow.CurrentStateName}, {UIAssistant.main.GetUiStack()}, showing {string.Join(' ', UIAssistant.main.ActivePanelsNames)}, "
        + $"{ControlAssistant.main.GetInputBlockRequestsCount()} locks, input {ControlAssistant.main.UIinputEnabled()}, {UIAssistant.animationCount} animations, "
        + $"changing screens {TheGame.Flow.TransitionInProgress}, time at {Time.Scale}";

    /// <summary>A program that is killed says nothing any more.</summary>
    private void Kill(World world)
    {
        EngineLog.Written -= Note;
        world.Dispose();
        EngineLog.Written += Note;
    }

    private void Report(bool isWon)
    {
        attempts++;
        if (!isWon)
            return;
        var player = ApiManager.Instance;
        Console.WriteLine(
            $"{(clock.GetUtcNow() - clock.Start).Days,5} {SessionAssistant.main.LevelNumber,5} {attempts,8} {player.CurrencyBalance,5} {player.CherryBalance,8}  {string.Join(' ', firstSeen)}");
        attempts = 0;
        firstSeen.Clear();
    }

    private void See(string dialog)
    {
        if (seen.Add(dialog))
            firstSeen.Add(dialog);
    }

    private void Note(LogEntry entry)
    {
        lock (complaints)
        {
            complaints[entry.Message] = complaints.GetValueOrDefault(entry.Message) + 1;
            if (complaints[entry.Message] == 1)
                Console.Error.WriteLine($"{entry.Level}: {entry.Message} (after {hand})");
        }
    }
}
