using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;

namespace Studio;

/// <summary>Makes `core.pack` from the content folder and one pack more from each folder of `bundles/`.</summary>
internal sealed class PackBuild(Folders folders)
{
    private const string Bundles = "bundles";
    private readonly Cache cache = new(folders.Cache);
    private readonly Kinds kinds = new(folders);

    /// <exception cref="AggregateException">All mistakes in the content, not just the first.</exception>
    public void Run()
    {
        Dictionary<string, string> roots = new() { ["core"] = folders.Content };
        string bundles = Path.Combine(folders.Content, Bundles);
        if (Directory.Exists(bundles))
            foreach (string root in Directory.EnumerateDirectories(bundles))
                roots.Add(Path.GetFileName(root), root);

        Work.Each([.. roots], pack => Write(pack.Key, pack.Value));
        foreach (string pack in Directory.EnumerateFiles(folders.Packs, "*.pack"))
            if (!roots.ContainsKey(Path.GetFileNameWithoutExtension(pack)))
                File.Delete(pack);
        cache.Sweep();
    }

    private void Write(string name, string root)
    {
        string[] parts = [.. Directory.EnumerateDirectories(root).Where(folder => root != folders.Content || Path.GetFileName(folder) != Bundles)];
        Entry[] entries = Work.Each(parts, folder => kinds.Of(Path.GetFileName(folder)).Make(SourcesIn(root, folder), cache).ToArray())
            .SelectMany(made => made).OrderBy(entry => entry.Name, StringComparer.Ordinal).ToArray();

        // A pack that would come out the same keeps its time, so nobody copies it again.
        string pack = Path.Combine(folders.Packs, name + ".pack");
        string memory = Path.Combine(folders.Cache, name + ".made");
        string made = string.Join('\n', entries.Select(entry => $"{entry.Key} {entry.Name}"));
        if (File.Exists(pack) && File.Exists(memory) && File.ReadAllText(memory) == made)
            return;
        PackWriter.Write(pack, entries);
        File.WriteAllText(memory, made);
    }

    /// <summary>Notes for people may lie beside the content.</summary>
    private static Source[] SourcesIn(string root, string folder) =>
        Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
            .Where(file => !file.EndsWith(".md", StringComparison.OrdinalIgnoreCase) && !Path.GetFileName(file).StartsWith('.'))
            .Order(StringComparer.Ordinal)
            .Select(file => new Source(file, Path.GetRelativePath(root, file).Replace('\\', '/')))
            .Select(source => source.Name.Contains(' ') ? throw new Mistake(source.File, "a name with a space in it cannot be written in content") : source)
            .ToArray();
}
