using System.Collections.Generic;
using System.Linq;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Vandrel.KZ.Json;

namespace Vandrel.KZ.General;

/// <summary>The ladders that came with the game.</summary>
public sealed class LeaderboardSettings
{
    /// <summary>Each is a template as JSON.</summary>
    public List<string> BundledLadders { get; set; } = [];

    internal void ReadBuiltIn()
    {
        if (TextScriptableObject.Load("Config/Ladders") is { } resource)
            BundledLadders.AddRange(IdlSerializer.Instance.Deserialize<JArray>(resource.Text)!.Select(template => template.ToString(Formatting.None)));
    }
}
