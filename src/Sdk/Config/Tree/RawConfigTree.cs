using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using Vandrel.KZ.Bundles.Variables;

namespace Vandrel.KZ.Bundles;

/// <param name="flattenedNodes">Every value and every group but the root.</param>
public sealed class RawConfigTree(Dictionary<string, RuntimeConfigNode> flattenedNodes, RuntimeConfigGroup root) : IRawConfigTree
{
    public RuntimeConfigGroup GetRootGroup() => root;

    public bool TryGetNode(string fullPath, [NotNullWhen(true)] out RuntimeConfigNode? node) => flattenedNodes.TryGetValue(fullPath, out node);
}
