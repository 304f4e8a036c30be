using System;
using System.Collections.Generic;

namespace Engine;

/// <summary>Names for the 32 groups by which cameras and lights choose what they see.</summary>
public static class Layers
{
    private static readonly List<string> Names = ["Default"];

    /// <summary>The number of a layer; a name that is new takes the next free one.</summary>
    public static int Of(string name)
    {
        var index = Names.IndexOf(name);
        if (index >= 0)
            return index;
        if (Names.Count == 32)
            throw new InvalidOperationException($"No room for layer {name}: 32 are in use.");
        Names.Add(name);
        return Names.Count - 1;
    }

    public static string NameOf(int layer) => Names[layer];

    public static LayerMask Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
            mask |= 1 << Of(name);
        return mask;
    }
}
