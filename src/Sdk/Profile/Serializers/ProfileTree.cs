using System.Collections.Generic;
using Newtonsoft.Json;

namespace Vandrel.KZ.Mediator;

/// <summary>
/// A JSON object in the making. It holds the profile's own values, and branches and rows again: nothing is written down before all have
/// found their place.
/// </summary>
public sealed class Branch : OrderedDictionary<string, object?>
{
    public Branch() { }

    public Branch(IEnumerable<KeyValuePair<string, object?>> members) : base(members) { }
}

/// <summary>The same for an array.</summary>
public sealed class Row : List<object?>
{
    public Row() { }

    public Row(IEnumerable<object?> elements) : base(elements) { }
}

/// <summary>A value that is written in a way of its own.</summary>
public sealed record Converted(object Value, JsonSerializer Serializer);
