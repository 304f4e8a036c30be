using System;
using System.IO;

namespace Backend;

/// <summary>How a backend is run.</summary>
/// <param name="DataFolder">Where its database lies.</param>
public sealed record BackendOptions(string DataFolder)
{
    /// <summary>Where it listens: on this machine only, unless somebody wants to play with others on his network.</summary>
    public string Host { get; init; } = "127.0.0.1";

    /// <summary>0 takes one that is free.</summary>
    public int Port { get; init; }

    /// <summary>Where the built content lies.</summary>
    public string ContentFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>Where that lies which has been published since the game was built.</summary>
    public string PublicationFolder { get => field ?? Path.Combine(DataFolder, "storage"); init; } = null!;

    /// <summary>Without it nothing waits for the disk, and a power cut may cost what has been confirmed.</summary>
    public bool IsDurable { get; init; } = true;

    public TimeSpan TokenLifetime { get; init; } = TimeSpan.FromHours(1);

    /// <summary>For the whole body of a call to arrive.</summary>
    public TimeSpan TimeForBody { get; init; } = TimeSpan.FromSeconds(30);

    public Faults Faults { get; init; } = new();
}
