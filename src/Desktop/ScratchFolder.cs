using System;
using System.IO;

namespace Desktop;

/// <summary>A temporary data folder for one run, so that trying something out does not change what the player has.</summary>
internal sealed class ScratchFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("glimmerhold-").FullName;

    public void Dispose() => Directory.Delete(Path, recursive: true);
}
