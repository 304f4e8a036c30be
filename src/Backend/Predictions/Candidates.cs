using System.Collections.Generic;
using System.Linq;
using Net.Vandrel.Pelican.Common;
using Net.Vandrel.Services.Nevrin;
using Net.Vandrel.Services.Shared;
using ConfigValue = Net.Vandrel.Services.Nevrin.PredictOutputConfigValue;
using TraitValue = Net.Vandrel.Services.Nevrin.PredictOutputTraitValue;

namespace Backend.Predictions;

/// <summary>All that may be predicted for one output of a problem. Designers list the values; there are no ranges.</summary>
internal static class Candidates
{
    private static readonly NodeVarBool[] Both = [new(false), new(true)];

    public static List<PredictOutput> Of(NevrinOutput output) => output switch
    {
        NevrinOutput.config { Value: var it } => [.. Of(it.Values).Select(value => new PredictOutput.config(new(value, it.Path)))],
        NevrinOutput.trait { Value: var it } => [.. Of(it.Values).Select(value => new PredictOutput.trait(new(value, it.Name)))],
        NevrinOutput.segment { Value: var it } => [.. Of(it.Values).Select(value => new PredictOutput.segment(new(value, it.Name)))],
        NevrinOutput.flow { Value: var it } => [.. Of(it.Values).Select(value => new PredictOutput.flow(new(it.Flow, value, it.Name)))],
        _ => throw Unknown(),
    };

    private static IEnumerable<ConfigValue> Of(ConfigOutputValues values) => (values as ConfigOutputValues.cooptions)?.Value switch
    {
        ConfigOutputOptions.coob => Both.Select(value => new ConfigValue.NodeVarBool(value)),
        ConfigOutputOptions.cooi it => it.Value.Options.Select(value => new ConfigValue.NodeVarInt(value)),
        ConfigOutputOptions.cool it => it.Value.Options.Select(value => new ConfigValue.NodeVarLong(value)),
        ConfigOutputOptions.cood it => it.Value.Options.Select(value => new ConfigValue.NodeVarDouble(value)),
        ConfigOutputOptions.coos it => it.Value.Options.Select(value => new ConfigValue.NodeVarString(value)),
        _ => throw Unknown(),
    };

    private static IEnumerable<TraitValue> Of(TraitOutputValues values) => (values as TraitOutputValues.cooptions)?.Value switch
    {
        TraitOutputOptions.coob => Both.Select(value => new TraitValue.NodeVarBool(value)),
        TraitOutputOptions.cooi it => it.Value.Options.Select(value => new TraitValue.NodeVarInt(value)),
        TraitOutputOptions.cool it => it.Value.Options.Select(value => new TraitValue.NodeVarLong(value)),
        TraitOutputOptions.cood it => it.Value.Options.Select(value => new TraitValue.NodeVarDouble(value)),
        TraitOutputOptions.coos it => it.Value.Options.Select(value => new TraitValue.NodeVarString(value)),
        _ => throw Unknown(),
    };

    private static Refusal Unknown() => new(GenericFailureCode.EntityNotAvailable, "Only listed numbers, texts and switches can be predicted");
}
