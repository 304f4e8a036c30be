using System;
using System.Collections.Generic;
using System.Linq;
using Engine;
using Net.Vandrel.Pelican.Common;

namespace Studio.Config;

/// <summary>
/// Checks that an event's map has exactly as many places as the event has levels. With fewer places the last chest could not be reached,
/// and further ones would lead nowhere.
/// </summary>
internal static class EventMaps
{
    private const string Places = "levelButtonHolders";

    /// <summary>The map templates of events whose map is not in a bundle, by the kind of event.</summary>
    private static readonly Dictionary<string, string> Maps = new()
    {
        ["RegentsChallenge"] = "templates/LazyLoadUI/LTLEMapLazyPrefab",
        ["CloudyClimb"] = "templates/LazyLoadUI/CloudyClimbMapLazyPrefab",
    };

    public static void Check(NodeText values, Library library)
    {
        if (values.NamesIn("content.levels")?.Count is not { } levels)
            return;
        var places = TemplatesOf(values, library).SelectMany(name => LinesIn(library.LinesOf(name + ".template")))
            .FirstOrDefault(line => line.Name.Equals(Places, StringComparison.OrdinalIgnoreCase))?.Items().Count();
        if (places != null && levels != places)
            throw values.Fault($"content.levels.level_{levels}", $"the event's map has places for {places} levels, and here are {levels}");
    }

    private static IEnumerable<string> TemplatesOf(NodeText values, Library library) =>
        values.Find("content.clientversion_7_assetbundle.android.asset_bundle") is NodeVar.nbi { Value.Val.Name: var bundle }
            ? library.NamesOf($"bundles/{bundle}/templates", ".template").Select(name => $"bundles/{bundle}/templates/{name}")
            : Maps.Where(map => values.Find("content.event_type") is NodeVar.nst { Value.Val: var kind } && kind == map.Key).Select(map => map.Value);

    private static IEnumerable<ContentLine> LinesIn(IEnumerable<ContentLine> lines) => lines.SelectMany(line => LinesIn(line.Below).Prepend(line));
}
