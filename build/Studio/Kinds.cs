using System.Collections.Generic;
using System.Linq;

namespace Studio;

/// <summary>What becomes of the files in one folder of the content.</summary>
internal interface IKind
{
    IEnumerable<Entry> Make(IReadOnlyList<Source> sources, Cache cache);
}

/// <summary>The table of all kinds. To add one, write its class and name its folder here.</summary>
internal static class Kinds
{
    private static readonly Dictionary<string, IKind> ByFolder = new()
    {
        ["art"] = new Art.Sprites(),
    };

    private static readonly IKind Other = new Copies();

    public static IKind Of(string folder) => ByFolder.GetValueOrDefault(folder, Other);

    /// <summary>Text goes into the pack as it was written; the game reads it and its checker judges it.</summary>
    private sealed class Copies : IKind
    {
        public IEnumerable<Entry> Make(IReadOnlyList<Source> sources, Cache cache) =>
            sources.Select(source => new Entry(source.Name, source.File, source.Key));
    }
}
