using System.Collections.Generic;
using System.IO;
using System.Linq;

namespace Studio;

/// <summary>What becomes of the files in one folder of the content.</summary>
internal interface IKind
{
    IEnumerable<Entry> Make(IReadOnlyList<Source> sources, Cache cache);
}

/// <summary>The table of all kinds. To add one, write its class and name its folder here.</summary>
internal sealed class Kinds(Folders folders)
{
    private readonly Dictionary<string, IKind> byFolder = new()
    {
        ["art"] = new Art.Sprites(Path.Combine(folders.Content, "art")),
        ["sounds"] = new Sounds.Recipes(Path.Combine(folders.Content, "sounds", "instruments")),
        ["fonts"] = new Fonts.DistanceFonts(folders.Fonts),
        ["levels"] = new Levels.Levels(),
        ["texts"] = new Texts.Texts(),
    };

    private readonly IKind other = new Copies();

    public IKind Of(string folder) => byFolder.GetValueOrDefault(folder, other);

    /// <summary>Text goes into the pack as it was written. The game reads it and its checker judges it; here it must only be well formed.</summary>
    private sealed class Copies : IKind
    {
        private static readonly string[] Written = [".scene", ".template", ".data", ".clip", ".machine", ".material"];

        public IEnumerable<Entry> Make(IReadOnlyList<Source> sources, Cache cache) => Work.Each([.. sources], source =>
        {
            if (Written.Contains(Path.GetExtension(source.Name)))
                Mistake.In(() => source.Lines);
            return new Entry(source.Name, source.File, source.Key);
        });
    }
}
