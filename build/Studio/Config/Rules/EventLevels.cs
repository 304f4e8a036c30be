using System.Linq;
using Net.Vandrel.Pelican.Common;

namespace Studio.Config;

/// <summary>The levels at which an event opens, and those that it plays.</summary>
internal static class EventLevels
{
    /// <param name="path">The game's configuration, which has the main path.</param>
    public static void Check(NodeText values, NodeText path)
    {
        if (Number("display_level") > Number("unlock_level"))
            throw values.Fault("content.display_level", "an event is seen before it counts: display_level is not above unlock_level");

        // Whoever has won the last level stands before the next one.
        if (MainPath.LastLevel(path) is > 0 and var last && Number("unlock_level") > last + 1)
            throw values.Fault("content.unlock_level", $"the path has {last} levels, so nobody would ever get there");

        if (Number("levels_range_end") < Number("levels_range_start"))
            throw values.Fault("content.levels_range_end", "the range ends before it begins");
        if (values.Find("content.exceptions") is NodeVar.nst { Value.Val: not "" and var exceptions } && !exceptions.Split(',').All(level => int.TryParse(level, out _)))
            throw values.Fault("content.exceptions", "write the levels with a comma between them: \"20, 21\"");

        var pools = values.NamesIn("content.pools")?.Count;
        foreach (var step in values.NamesIn("content.streak_level_pools") ?? [])
        {
            if (Number($"streak_level_pools.{step}") >= pools)
                throw values.Fault($"content.streak_level_pools.{step}", $"there are {pools} pools, counted from 0");
        }

        int? Number(string name) => (values.Find("content." + name) as NodeVar.nin)?.Value.Val;
    }
}
