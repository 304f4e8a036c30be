using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using Engine;
using Net.Vandrel.Services.Common.Traits;

namespace Studio.Config;

/// <summary>The few settings of the SDK to which the configuration refers. The game itself reads and checks all of them.</summary>
internal sealed class GameSettings(string file)
{
    private readonly List<ContentLine> sections = File.Exists(file) && Mistake.In(() => ContentLine.Parse(file, File.ReadAllText(file))) is [var root, ..] ? root.Below : [];

    public Guid AppId => Guid.TryParse(Find("general", "appIdString")?.Value, out var id) ? id : Guid.Empty;

    public IEnumerable<string> Traits => Rows("traits", "traits").Select(words => words[0]);

    public IEnumerable<string> ItemNames => Rows("items", "inventoryItems").Select(words => words.ElementAtOrDefault(1) ?? "");

    public bool HasEvents => Find("analytics", "nonSystemEventIds") != null;

    public List<Guid> Items => [.. Rows("items", "inventoryItems").Select(words => Guid.TryParse(words[0], out var id) ? id : Guid.Empty)];

    /// <summary>An address that the game cannot read would also make it ignore all that follow.</summary>
    public void CheckAddresses()
    {
        if (Find("general", "endpointsLive")?.Below.Find(address => !Uri.IsWellFormedUriString(address.Value, UriKind.Absolute) || !address.Value.EndsWith('/')) is { } broken)
            throw broken.Fault("write an address that ends in /");
    }

    /// <summary>The game would ignore a trait of an unknown type.</summary>
    public void CheckTraits()
    {
        foreach (var trait in Find("traits", "traits")?.Items() ?? [])
        {
            if (TypeOf(trait.Value.Split(' ')) == null)
                throw trait.Fault("write a trait's name, its type, which is int, double, string, boolean or datetime, and perhaps its first value");
        }
    }

    /// <summary>Null when no item has that name.</summary>
    public Guid? FindItem(string name) =>
        Rows("items", "inventoryItems").FirstOrDefault(words => words.ElementAtOrDefault(1) == name) is [var first, ..] && Guid.TryParse(first, out var id) ? id : null;

    /// <summary>The trait's type as services know it: all their integers have 64 bits. Null if there is no such trait.</summary>
    public TraitDataType? TypeOfTrait(string name) => Rows("traits", "traits").FirstOrDefault(words => words[0] == name) is { } trait ? TypeOf(trait) : null;

    private static TraitDataType? TypeOf(string[] trait) => trait.ElementAtOrDefault(1)?.ToLowerInvariant() switch
    {
        "int" => TraitDataType.Long,
        "double" => TraitDataType.Double,
        "string" => TraitDataType.String,
        "boolean" => TraitDataType.Boolean,
        "datetime" => TraitDataType.DateTime,
        _ => null,
    };

    private ContentLine? Find(string section, string member) => sections.Member(section)?.Member(member);

    private IEnumerable<string[]> Rows(string section, string member) => Find(section, member)?.Items().Select(item => item.Value.Split(' ')) ?? [];
}
