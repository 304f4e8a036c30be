using System.Collections.Generic;

namespace Vandrel.KZ.General;

/// <summary>The ladders that came with the game.</summary>
public sealed class LeaderboardSettings
{
    /// <summary>Each is a template as JSON.</summary>
    public List<string> BundledLadders { get; set; } = [];
}
