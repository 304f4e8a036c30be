using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.Globalization;
using System.Linq;
using Engine;
using Game;
using Game.Tests;
using Vandrel.KZ;

namespace Bench;

/// <summary>
/// Whole levels with the real engine and the real rules, a number of attempts each: how hard they are, and how much
/// faster than real time they pass. Aim: 300 times on one core.
/// </summary>
internal static class Autoplay
{
    /// <summary>Any level of the path: a board from elsewhere is played in its place.</summary>
    private const int Stage = 45;

    public static void Run(int first, int last, int seeds) =>
        Run(Enumerable.Range(first, last - first + 1).Select(static level => ($"level {level}", level)), seeds);

    /// <param name="folder">Below `content/levels/`.</param>
    public static void Run(string folder, int seeds) => Run(
        Enumerable.Range(1, int.MaxValue)
            .Select(level => (Name: $"{folder} {level}", Path: $"levels.{folder.Replace('/', '.')}.level_{level}"))
            .TakeWhile(static level => KZConfig.TryGetBinaryInfo(level.Path, out _))
            .Select(static level =>
            {
                Level.MainLevelsCached.Remove(Stage);
                Level.LoadLevelBinary(Stage, level.Path, ProgressionType.MainMap);
                return (level.Name, Stage);
            }),
        seeds);

    private static void Run(IEnumerable<(string Name, int Number)> levels, int seeds)
    {
        ContentTypes.Add(typeof(Glimmerhold).Assembly);
        GameLayers.Define();
        EngineLog.Written += static entry => Console.Error.WriteLine(entry.Message);
        using var process = Process.GetCurrentProcess();
        var world = new World(new Platform { DataFolder = System.IO.Directory.CreateTempSubdirectory("autoplay-").FullName });
        using var player = new AutoPlayer(world);
        player.Play(1, 0);
        foreach (var (name, level) in levels)
        {
            var frames = player.FramesPlayed;
            var start = process.TotalProcessorTime;
            var attempts = Enumerable.Range(1, seeds).Select(seed => player.Play(level, seed)).ToList();
            process.Refresh();
            var busy = process.TotalProcessorTime - start;
            var seconds = (player.FramesPlayed - frames) / 60f;
            Console.WriteLine(string.Create(
                CultureInfo.InvariantCulture,
                $"{name}: {100 * attempts.Count(attempt => attempt.IsWon) / seeds} % won, {attempts.Average(attempt => attempt.MovesLeft):0.0} moves left, "
                + $"longest turn {attempts.Max(attempt => attempt.LongestTurn):0} s, "
                + $"{attempts.Sum(attempt => attempt.Shuffles)} shuffles, {seconds / seeds:0} s each, {seconds / busy.TotalSeconds:0} times real time"));
        }

        world.Close();
    }
}
