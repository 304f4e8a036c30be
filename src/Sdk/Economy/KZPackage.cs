using System;
using System.Collections.Generic;
using Vandrel.KZ.Mediator.Tallyhouse;

namespace Vandrel.KZ;

/// <summary>Something that the store sells. The default is none.</summary>
public readonly struct KZPackage(PackageContainer container)
{
    public Guid Id { get; } = container.Package.Id.Id;

    public string? StoreId { get; } = container.StoreSpecificId;

    public string? Name { get; } = container.Package.Name;

    /// <summary>In US cents.</summary>
    public int AnchorCost { get; } = container.Package.AnchorCost;

    public Dictionary<string, string>? Meta { get; } = new(container.Package.Meta);
}
