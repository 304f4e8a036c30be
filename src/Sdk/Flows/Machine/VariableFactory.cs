using System;
using Net.Vandrel.Pelican2.Analytics;
using Vandrel.KZ.General;

namespace Vandrel.KZ.Mediator.Flow;

/// <summary>Makes the variables that a flow declares.</summary>
public static class VariableFactory
{
    public static (string Name, IGenericVariable Variable) CreateVariable(TraitEntry flowVariable) => flowVariable switch
    {
        TraitEntry.teb { Value: var entry } => (entry.Name, new BoolVariable(entry.Default)),
        TraitEntry.tei { Value: var entry } => (entry.Name, new Int64Variable(entry.Default)),
        TraitEntry.tel { Value: var entry } => (entry.Name, new Int64Variable(entry.Default)),
        TraitEntry.ted { Value: var entry } => (entry.Name, new Float64Variable(entry.Default)),
        TraitEntry.tes { Value: var entry } => (entry.Name, new StringVariable(entry.Default)),
        TraitEntry.tedt { Value: var entry } => (entry.Name, new DateTimeVariable(entry.Default)),
        _ => throw new ArgumentOutOfRangeException(nameof(flowVariable)),
    };
}
