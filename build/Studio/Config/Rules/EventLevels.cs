using System.Linq;
using Net.Vandrel.Pelican.Common;

namespace Studio.Config;

/// <summary>The levels at which an event opens, and those that it plays.</summary>
internal static class EventLevels
{
    public static void Check(NodeText values)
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

        int? Number(string name) => (values.Find("content." + name) as NodeVar.nin)?.Value.Val;
    }
}
