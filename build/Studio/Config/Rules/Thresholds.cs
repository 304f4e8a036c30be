using System.Globalization;
using Net.Vandrel.Pelican.Common;

namespace Studio.Config;

/// <summary>The steps of a long event: each needs a price, a time and a prize, or the game would pass it at once or never.</summary>
internal static class Thresholds
{
    private const string Style = "zazara_style";

    public static void Check(Sheet sheet, NodeText values)
    {
        if (Word(values, "event_type") != "LongFormEvent")
            return;
        var count = 0;
        for (; values.Has(Path(count)); count++)
        {
            foreach (var name in (string[])["tokens", "timer"])
            {
                if (values.Find($"{Path(count)}.{name}") is not NodeVar.nin { Value.Val: > 0 })
                    throw Fault($"threshold {count} has no {name}");
            }

            var first = Word(values, $"thresholds.{count}.rewards.0.reward_type") ?? throw Fault($"threshold {count} has no reward");
            var hasMore = values.Has($"{Path(count)}.rewards.1");
            if ((first == Style || hasMore) && Word(values, $"thresholds.{count}.rewards.visual") == null)
                throw Fault($"threshold {count} needs a visual: a style, or several rewards, come in a chest");
            if (first == Style && !hasMore)
                throw Fault($"threshold {count} needs a reward besides its style, which the player may have since the last time");
        }

        if (count == 0)
            throw Fault("it has no thresholds");

        Engine.ContentException Fault(string fault) => sheet.Demand("content").Fault(fault);
    }

    private static string Path(int threshold) => string.Create(CultureInfo.InvariantCulture, $"content.thresholds.{threshold}");

    private static string? Word(NodeText values, string path) => (values.Find("content." + path) as NodeVar.nst)?.Value.Val;
}
