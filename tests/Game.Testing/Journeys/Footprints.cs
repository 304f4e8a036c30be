using System;
using System.Collections;
using System.Linq;
using System.Reflection;
using Engine;
using SharedCore;

namespace Game.Tests.Journeys;

/// <summary>What the game takes while its map rests. After many levels that must not be more than after some.</summary>
public sealed class Footprints
{
    private const int LevelsToSettle = 20;
    private const double MostGrowth = 1.1;

    private Footprint? settled;
    private Footprint last;

    public bool HaveGrown => settled is { } first
        && (last.Megabytes > first.Megabytes * MostGrowth || last.Listeners > first.Listeners * MostGrowth || last.Objects > first.Objects * MostGrowth);

    public string Report => settled == null ? "No footprints" : $"Footprint after level {LevelsToSettle}: {settled}; at the end: {last}";

    public void Measure(int level)
    {
        if (level <= LevelsToSettle)
            return;
        last = Footprint.Take();
        settled ??= last;
    }

    private readonly record struct Footprint(double Megabytes, int Listeners, int Objects)
    {
        public static Footprint Take()
        {
            var events = (IDictionary)typeof(Messenger).GetField("eventTable", BindingFlags.NonPublic | BindingFlags.Static)!.GetValue(null)!;
            var listeners = events.Values.Cast<object>().Sum(static list => ((Delegate[])list.GetType().GetProperty("Handlers")!.GetValue(list)!).Length);
            return new Footprint(GC.GetTotalMemory(forceFullCollection: true) / 1e6, listeners, Find.All<Transform>(includeInactive: true).Count);
        }

        public override string ToString() => FormattableString.Invariant($"{Megabytes:0.0} MB, {Listeners} listeners, {Objects} objects");
    }
}
