using System.Collections.Generic;

namespace Studio.Config;

/// <summary>What becomes of the files with one ending in `config/`. A mistake is thrown as the fault of its line.</summary>
internal interface IPublication
{
    /// <summary>With its dot.</summary>
    string Ending { get; }

    /// <summary>Comes before any formula is read, for those that give formulas something more to name.</summary>
    FormulaNames Declare(IReadOnlyList<Source> sources, FormulaNames names) => names;

    /// <summary>Also when there are no such files.</summary>
    void Publish(IReadOnlyList<Source> sources, Workshop workshop);
}

/// <summary>What a publication works with.</summary>
/// <param name="Config">The game's configuration, whose paths it may name.</param>
/// <param name="Forms">What the configuration and events can say.</param>
/// <param name="Wardrobe">What can be won for the mascot.</param>
/// <param name="Names">What every formula may name.</param>
/// <param name="Library">For a configuration of its own.</param>
/// <param name="Shipment">Where its results go.</param>
internal sealed record Workshop(NodeText Config, Forms Forms, Wardrobe Wardrobe, FormulaNames Names, Library Library, Shipment Shipment);

/// <summary>The table of all that is written in `config/` besides values. They are published in this order.</summary>
internal static class Publications
{
    public static IPublication[] All()
    {
        Timetable timetable = new();
        GameEvents gameEvents = new(timetable);
        return [new Segments(), new Flows(), gameEvents, new Series(timetable), new Experiments(gameEvents), new Problems(), new Catalogue(), new Ladders(), new Matches(), new Teams()];
    }
}
