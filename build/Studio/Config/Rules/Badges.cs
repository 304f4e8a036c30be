using System.Linq;
using Net.Vandrel.Pelican.Common;

namespace Studio.Config;

/// <summary>Checks that there is a picture for each badge of an event. The game never shows a badge without one.</summary>
internal static class Badges
{
    private const string Path = "content.badges";

    public static void Check(NodeText values, Library library)
    {
        var known = library.Data("BadgeCollection")
            .SelectMany(collection => collection.Below.Where(line => line.Name == "badges")).SelectMany(line => line.Items())
            .SelectMany(badge => badge.Members()).Where(member => member.Name == "name").Select(member => member.Value).Distinct().ToList();
        foreach (var path in (values.NamesIn(Path) ?? []).Select(badge => $"{Path}.{badge}.name"))
        {
            if (values.Find(path) is NodeVar.nst { Value.Val: var name } && !known.Contains(name))
                throw values.Fault(path, $"there is no badge {name}; {Glossary.Suggest(name, known)}");
        }
    }
}
