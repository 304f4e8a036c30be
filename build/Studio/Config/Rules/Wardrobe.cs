using System;
using System.Collections.Generic;
using System.Linq;
using System.Text.RegularExpressions;
using Net.Vandrel.Pelican.Common;

namespace Studio.Config;

/// <summary>
/// Checks that the game has everything that Wick can wear, do and learn. Otherwise a player could win something and never get it.
/// </summary>
/// <param name="config">The configuration with all styles and upgrades.</param>
internal sealed partial class Wardrobe(NodeText config, Library library)
{
    private const string Template = "templates/Core/Rewards.template";
    private const string Styles = "features.collections.styles.style_definitions";
    private const string Upgrades = "features.zazara_upgrades";

    private readonly string known = library.Read(Template) ?? "";

    public void Check()
    {
        CheckStyles();
        CheckUpgrades();
        CheckNames("StyleDefinition", "style", Styles);
        CheckNames("LevelUpgradeRewardData", "upgrade", Upgrades);
    }

    private void CheckStyles()
    {
        foreach (var style in config.NamesIn(Styles) ?? [])
        {
            var path = $"{Styles}.{style}";
            if (!config.HasGroup(path + ".asset_bundle") && !NamesIn("styles").Contains(style))
                throw config.Fault(path, $"{style} has neither an asset_bundle nor a line in {Template}; {Glossary.Suggest(style, NamesIn("styles"))}");
            if (config.Find(path + ".purchasable") is NodeVar.nbo { Value.Val: true } && !config.HasGroup(path + ".cost"))
                throw config.Fault(path, $"{style} is for sale, but has no cost");
            if (config.HasGroup(path + ".cost") && config.Find(path + ".purchasable") == null)
                throw config.Fault(path + ".cost", $"{style} has a cost, but is not for sale without \"purchasable yes\"");
        }
    }

    private void CheckUpgrades()
    {
        HashSet<string> abilities = [];
        foreach (var upgrade in config.NamesIn(Upgrades) ?? [])
        {
            var path = $"{Upgrades}.{upgrade}";
            if (config.Find(path + ".threshold") is NodeVar.nin { Value.Val: var threshold } && config.NamesIn(Styles) is { Count: var styles } && threshold > styles)
                throw config.Fault(path + ".threshold", $"nobody could have so many: there are {styles} styles");
            foreach (var ability in config.Paths.Where(value => value.StartsWith(path + ".", StringComparison.Ordinal) && value.EndsWith(".reward_id", StringComparison.Ordinal)))
            {
                if (config.Find(ability) is NodeVar.nst { Value.Val: var id } && !abilities.Add(id))
                    throw config.Fault(ability, $"another upgrade has the reward_id {id}, and the player would get it only once");
            }

            if (!NamesIn("upgrades").Contains(upgrade))
                throw config.Fault(path, $"{upgrade} has no line in {Template}; {Glossary.Suggest(upgrade, NamesIn("upgrades"))}");
        }
    }

    /// <summary>Checks the ids of the styles and emotes that are given as rewards.</summary>
    public void CheckRewards(NodeText values)
    {
        foreach (var path in values.Paths.Where(path => path.EndsWith(".reward_type", StringComparison.Ordinal)))
        {
            var names = (values.Find(path) as NodeVar.nst)?.Value.Val switch
            {
                "zazara_style" => config.NamesIn(Styles),
                "zazara_emote" => [.. Emote().Matches(known).Select(emote => emote.Groups[1].Value)],
                _ => null,
            };
            if (names == null)
                continue;
            var idPath = path[..^"reward_type".Length] + "reward_id";
            if (values.Find(idPath) is not NodeVar.nst { Value.Val: var id })
                throw values.Fault(path, $"it needs a reward_id; {Glossary.Suggest("", names)}");
            if (!names.Contains(id))
                throw values.Fault(idPath, $"there is no {id}; {Glossary.Suggest(id, names)}");
        }
    }

    /// <summary>
    /// The game finds the data of a style or an upgrade by the name in that data, in whichever file it is. Data with a name that is not in
    /// the configuration may be there for later, so it is an error only if something in the configuration lacks its data.
    /// </summary>
    private void CheckNames(string type, string member, string group)
    {
        var there = config.NamesIn(group) ?? [];
        var names = library.Data(type).Select(data => data.Require(member)).ToList();
        var bare = there.Except(names.Select(name => name.Value)).ToList();
        HashSet<string> taken = [];
        foreach (var name in names)
        {
            if (bare.Count > 0 && !there.Contains(name.Value))
                throw name.Fault($"no file in config/ has the {member} {name.Value}; {Glossary.Suggest(name.Value, bare)}");
            if (!taken.Add(name.Value))
                throw name.Fault($"another file is the {member} {name.Value} already");
        }
    }

    private List<string> NamesIn(string folder) => [.. Regex.Matches(known, $@"^ +- {folder}/(\S+)", RegexOptions.Multiline).Select(line => line.Groups[1].Value)];

    [GeneratedRegex(@"\{ id (\S+),")]
    private static partial Regex Emote();
}
