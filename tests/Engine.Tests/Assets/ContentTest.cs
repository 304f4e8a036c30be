using System.Collections.Generic;
using System.Text;

namespace Engine.Tests.Assets;

/// <summary>A world whose content a test writes line by line.</summary>
public abstract class ContentTest : WorldTest
{
    protected ContentTest(Engine.Platform? platform = null)
        : base(platform)
    {
        ContentTypes.Add(GetType().Assembly);
        Files = new MemoryFiles("core");
        Engine.Assets.Add(Files);
    }

    protected MemoryFiles Files { get; private set; }

    /// <summary>Replaces all files. What was loaded before is forgotten.</summary>
    protected void Write(params (string Entry, string Text)[] files)
    {
        Files = new MemoryFiles("core");
        foreach (var (entry, text) in files)
            Files.Texts[entry] = text;
        Engine.Assets.Add(Files);
    }
}

public sealed class MemoryFiles(string name) : IContentFiles
{
    public string Name => name;

    public Dictionary<string, string> Texts { get; } = [];

    public IReadOnlyCollection<string> Entries => Texts.Keys;

    public byte[] Read(string entry) => Encoding.UTF8.GetBytes(Texts[entry]);
}
