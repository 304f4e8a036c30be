using System;
using System.IO;

namespace Desktop;

/// <summary>A data folder for one run, so that what is tried out spends nothing of the player's.</summary>
internal sealed class ScratchFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("glimmerhold-").FullName;

    public void Dispose() => Directory.Delete(Path, recursive: true);
}
