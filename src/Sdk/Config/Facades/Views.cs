using System.Collections.Generic;
using Vandrel.KZ.Bundles;
using Vandrel.KZ.Bundles.Variables;

namespace Vandrel.KZ;

/// <summary>Values of a configuration as the game sees them. Every view has the typed reads of <see cref="ViewReads"/>.</summary>
public interface IKZPreparingVariablesProvider
{
    internal IConfigVariablesProvider Values { get; }

    /// <summary>Whether the flows, items and packages that its values name can be looked up yet.</summary>
    internal bool CanLookUp => true;
}

/// <summary>A view of a configuration that is applied. It also has groups, formulas and the files of <see cref="BinaryReads"/>.</summary>
public interface IKZVariablesProvider : IKZPreparingVariablesProvider, IBinariesProvider
{
    internal IConfigVariablesAndBinariesProvider Tree { get; }

    IConfigVariablesProvider IKZPreparingVariablesProvider.Values => Tree;

    IConfigVariablesProvider IBinariesProvider.Declarations => Tree;

    BinariesConfigOperator IBinariesProvider.Binaries => Tree.Binaries;
}

/// <summary>A group whose children can be walked through. Formulas and ladders come as null.</summary>
public interface IKZGroup : IConfigGroup, IEnumerable<KZConfigVariable?>;
