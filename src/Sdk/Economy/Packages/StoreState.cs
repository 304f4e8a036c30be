using System;
using System.Collections.Generic;
using Vandrel.KZ.Mediator.Controller;
using Vandrel.KZ.Mediator.Tallyhouse.Payments;

namespace Vandrel.KZ.Mediator.Tallyhouse;

/// <summary>The packages that have a product in the store of this platform.</summary>
public sealed class StoreState : BaseControllerState
{
    public DateTime UpdatedAt { get; set; } = DateTime.SpecifyKind(DateTime.MinValue, DateTimeKind.Utc);

    public string IsoCurrencyCode { get; set; } = "";

    public Dictionary<Guid, PackageContainer> Packages { get; set; } = [];
}

public interface IPackageGetter
{
    PackageContainer? GetPackageById(Guid packageId);
}
