using System;
using System.Collections.Generic;

namespace Engine;

/// <summary>The big steps from back to front, named by the game when it starts.</summary>
public static class SortingLayers
{
    private static readonly List<string> Names = ["Default"];

    /// <summary>Grows when names get other places, for those who remember one.</summary>
    internal static int Version { get; private set; }

    /// <summary>Sets all layers, the farthest first.</summary>
    public static void Define(params ReadOnlySpan<string> fromBack)
    {
        Names.Clear();
        Names.AddRange(fromBack);
        if (!Names.Contains("Default"))
            Names.Insert(0, "Default");
        Version++;
    }

    /// <summary>An unknown name is drawn with the default layer.</summary>
    public static int IndexOf(string name)
    {
        var index = Names.IndexOf(name);
        return index >= 0 ? index : Names.IndexOf("Default");
    }
}
