using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;

namespace Engine;

/// <summary>
/// Reads everything in a content folder as the game would, and names the place of every fault: unknown types and
/// members, missing assets and texts, and required members that nobody set.
/// </summary>
public sealed class ContentCheck
{
    private readonly List<string> faults = [];
    private readonly List<(object Owner, ContentLine Line)> filled = [];

    private ContentCheck() { }

    internal void Add(ContentException fault) => faults.Add(fault.Message);

    internal void Add(object owner, ContentLine line) => filled.Add((owner, line));

    internal void AddTextKey(string? key, ContentLine line) { }
}
