using System;
using System.Collections.Generic;
using System.Linq;
using Engine;
using Net.Vandrel.Pelican.Common;
using Net.Vandrel.Pelican2.Analytics;

namespace Studio.Config;

/// <summary>
/// Experiments: other values for some randomly chosen players, to see which values do better. They are never built into the game, only
/// served.
/// </summary>
internal sealed class Experiments(GameEvents gameEvents) : IPublication
{
    /// <summary>Shares such as thirds do not add up to exactly 1.</summary>
    private const float Rounding = 0.001f;

    public string Ending => ".experiment";

    public void Publish(IReadOnlyList<Source> sources, PublicationContext context)
    {
        var sheets = Sheet.Of(sources, "from", "until", "exposure", "excludes", "event", "segment", "variant");
        context.ConfigOutput.Serve("experiments/promoted.json", new ExperimentsRemote(sheets.ConvertAll(sheet => Publish(sheet, context))));
    }

    private static void AddVariant(Experiment experiment, ContentLine line, NodeText values, FormulaNames names)
    {
        var (number, name) = Sheet.Split(line);
        var id = Sheet.Number<ushort>(line, number);
        if (experiment.Variants.Exists(other => other.Id == id))
            throw line.Fault($"there is a variant {id} already");
        var variant = new Sheet(line, "share", "testers", "values", "in");
        var share = Sheet.Share(variant.Require("share"));
        experiment.Variants.Add(new ExperimentVariant(name, null, share, id, Treatments(variant, experiment.General.Segments, values, names), share > 0));
        if (variant.One("testers") is { } testers)
            experiment.Whitelists.Add(new ExperimentWhitelist([.. testers.Items().Select(item => Sheet.Number<Guid>(testers, item.Value))], id, ""));
    }

    /// <summary>
    /// Each changed path needs a value for every segment: the segment's own, or else the variant's, or else the one that players have
    /// without the experiment.
    /// </summary>
    private static List<ExperimentTreatment> Treatments(Sheet variant, List<ExperimentSegment> segments, NodeText values, FormulaNames names)
    {
        if (variant.All("in").Find(line => !segments.Exists(segment => segment.Id == line.Value)) is { } stray)
            throw stray.Fault($"the experiment has no segment {stray.Value}");
        var common = Changes(variant.All("values"));
        var own = segments.ConvertAll(segment => Changes(variant.All("in").FindAll(line => line.Value == segment.Id)));
        var columns = own.DefaultIfEmpty([]).Select(changes => values.With("", common.Concat(changes))).ToList();
        return
        [
            .. from path in common.Concat(own.SelectMany(changes => changes)).Select(change => change.Path).Distinct()
               select new ExperimentTreatment(columns.ConvertAll(column => column.Find(path)!), path),
        ];

        List<(string Path, NodeVar Value, ContentLine Line)> Changes(List<ContentLine> blocks) => values.ReadChanges("", blocks.SelectMany(block => block.Below), names);
    }

    private ExperimentPromoted Publish(Sheet sheet, PublicationContext context)
    {
        var (values, target) = Target(sheet, context);
        var (from, until) = sheet.Dates;
        var experiment = new Experiment { Id = sheet.Id, Version = sheet.Version, UpdatedAt = DateTime.UnixEpoch };
        experiment.General = new ExperimentGeneral
        {
            Name = sheet.Name,
            MinVersion = sheet.MinVersion,
            StartsAt = from,
            EndsAt = until,
            TargetSegment = sheet.When(context.Names),
            Exposure = sheet.Exposure,
            Segments = sheet.All("segment").ConvertAll(line => new ExperimentSegment(line.Value, new Sheet(line, "when").When(context.Names), line.Value)),
            Exclusion = [.. sheet.One("excludes")?.Items().Select(item => Sheet.Number<long>(item)) ?? []],
            Target = target,
            Deterministic = true,
        };
        foreach (var line in sheet.All("variant"))
            AddVariant(experiment, line, values, context.Names);
        if (Math.Abs(experiment.Variants.Sum(variant => variant.Distribution) - 1) > Rounding)
            throw sheet.Fault("the shares of the variants must add up to 1");

        // New files go into the experiment's own bundle if it changes an event, whose bundle is already made. The bundle of the
        // configuration is made later, and includes them.
        context.ConfigOutput.AddBundle("experiments", sheet.Id, sheet.Version, experiment, values == context.Config ? null : values.Files);
        return new ExperimentPromoted(sheet.Name, experiment.UpdatedAt, until, from, [], sheet.Version, sheet.Id);
    }

    private (NodeText Values, ExperimentTarget Target) Target(Sheet sheet, PublicationContext context)
    {
        // The target's version is always 0: no game reads it, and a published experiment must keep its bytes when the target gets a new
        // version.
        if (sheet.One("event") is not { } line)
            return (context.Config, new ExperimentTarget.config(new(0)));
        var id = Sheet.Number<long>(line);
        return (gameEvents.Known.GetValueOrDefault(id) ?? throw line.Fault($"there is no event {id}"), new ExperimentTarget.gameevent(new(0, id)));
    }
}
