using System;
using System.Collections.Generic;
using System.Linq;
using Engine;
using Net.Vandrel.Pelican.Common;

namespace Studio.Config;

/// <summary>The levels at which an event opens, and those that it plays.</summary>
internal static class EventLevels
{
    private const string Places = "levelButtonHolders";

    /// <summary>Of those whose map is no part of a bundle.</summary>
    private static readonly Dictionary<string, string> Maps = new()
    {
        ["RegentsChallenge"] = "templates/LazyLoadUI/LTLEMapLazyPrefab",
        ["CloudyClimb"] = "templates/LazyLoadUI/CloudyClimbMapLazyPrefab",
    };

    public static void Check(NodeText values, Library library)
    {
        if (Number("display_level") > Number("unlock_level"))
            throw values.Fault("content.display_level", "an event is seen before it counts: display_level is not above unlock_level");

        if (Number("levels_range_end") < Number("levels_range_start"))
            throw values.Fault("content.levels_range_end", "the range ends before it begins");

        var pools = values.NamesIn("content.pools")?.Count;
        foreach (var step in values.NamesIn("content.streak_level_pools") ?? [])
        {
            if (Number($"streak_level_pools.{step}") >= pools)
                throw values.Fault($"content.streak_level_pools.{step}", $"there are {pools} pools, counted from 0");
        }

        if (values.NamesIn("content.levels")?.Count is { } levels && CountPlaces(values, library) is { } places && levels != places)
            throw values.Fault($"content.levels.level_{levels}", $"the event's map has places for {places} levels, and here are {levels}");

        int? Number(string name) => (values.Find("content." + name) as NodeVar.nin)?.Value.Val;
    }

    /// <summary>Null for a map without a path.</summary>
    private static int? CountPlaces(NodeText values, Library library)
    {
        var kind = (values.Find("content.event_type") as NodeVar.nst)?.Value.Val ?? "";
        var bundle = (values.Find("content.clientversion_7_assetbundle.android.asset_bundle") as NodeVar.nbi)?.Value.Val.Name;
        var templates = bundle == null ? Maps.Where(map => map.Key == kind).Select(map => map.Value) : library.NamesOf($"bundles/{bundle}/templates", ".template").Select(name => $"bundles/{bundle}/templates/{name}");
        return templates.SelectMany(name => LinesIn(ContentLine.Parse(name, library.Read(name + ".template") ?? "")))
            .FirstOrDefault(line => line.Name.Equals(Places, StringComparison.OrdinalIgnoreCase))?.Items().Count();
    }

    private static IEnumerable<ContentLine> LinesIn(IEnumerable<ContentLine> lines) => lines.SelectMany(line => LinesIn(line.Below).Prepend(line));
}
