using System;
using System.Diagnostics.CodeAnalysis;
using Vandrel.KZ.Bundles.Variables;

namespace Vandrel.KZ.Nevrin;

/// <summary>The values that were predicted for the player.</summary>
public interface INevrinTree
{
    event Action? OnVariablesChanged;

    /// <param name="node">May be a <see cref="RuntimeConfigEmptyNode"/>.</param>
    bool TryGetNode(string fullPath, [NotNullWhen(true)] out RuntimeConfigNode? node);
}
