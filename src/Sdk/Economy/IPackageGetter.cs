using System;
using Net.Vandrel.Services.Tallyhouse;

namespace Vandrel.KZ.Mediator.Tallyhouse;

/// <summary>The store, for whoever holds the id of one of its packages.</summary>
public interface IPackageGetter
{
    PackageContainer? GetPackageById(Guid packageId);
}

/// <param name="StoreSpecificId">What the store of this platform calls it.</param>
public sealed record PackageContainer(MultiStorePackage Package, string? StoreSpecificId);
