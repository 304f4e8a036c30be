using System;
using System.IO;
using System.Linq;
using Engine;

namespace Studio.Tests;

/// <summary>A small content folder that a test fills, builds, and looks at with the game's own readers.</summary>
public abstract class BuildTest : IDisposable
{
    private readonly string home = Directory.CreateTempSubdirectory("studio-").FullName;

    protected string Content => Path.Combine(home, "content");

    public void Dispose()
    {
        Directory.Delete(home, recursive: true);
        GC.SuppressFinalize(this);
    }

    protected void Write(string name, string text)
    {
        var file = Path.Combine(Content, name);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    protected Pack Build(string pack = "core")
    {
        Folders folders = new(Content, Path.Combine(home, "packs"), Path.Combine(home, "cache"), home);
        Directory.CreateDirectory(folders.Packs);
        Directory.CreateDirectory(folders.Cache);
        new PackBuild(folders).Run();
        return Pack.Open(Packed(pack));
    }

    protected string Packed(string pack) => Path.Combine(home, "packs", pack + ".pack");

    /// <summary>Builds, and expects one mistake: in the form that build tools turn into a link.</summary>
    protected void AssertMistake(string file, int line, string reason)
    {
        var failures = Assert.Throws<AggregateException>(() => Build());
        var message = Assert.Single(failures.Flatten().InnerExceptions).Message;
        Assert.StartsWith($"{Path.Combine([Content, .. file.Split('/')])}({line},", message);
        Assert.Contains("): error ", message);
        Assert.Contains(reason, message);
    }
}
