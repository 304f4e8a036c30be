using System.Collections.Generic;
using System.Linq;
using Engine;

namespace Studio.Config;

/// <summary>Named groups of players. They are built into the game, and never downloaded.</summary>
internal sealed class Segments : IPublication
{
    public string Ending => ".segments";

    public FormulaNames Declare(IReadOnlyList<Source> sources, FormulaNames names)
    {
        foreach (var line in Lines(sources, "segment"))
        {
            if (line.Value == "" || names.Segments.Contains(line.Value))
                throw line.Fault("a segment needs a name of its own");
            names = names with { Segments = names.Segments.Add(line.Value) };
        }

        return names;
    }

    public void Publish(IReadOnlyList<Source> sources, PublicationContext context)
    {
        var globals = VariableText.Read(Lines(sources, "globals").SelectMany(line => line.Below), context.Library);
        var segments = Lines(sources, "segment").ToDictionary(line => line.Value, line =>
        {
            var sheet = new Sheet(line, "locals", "when");
            sheet.Require("when");
            var locals = VariableText.Read(sheet.One("locals")?.Below ?? [], context.Library);
            return new { Id = line.Value, Name = line.Value, LocalVariables = locals, Formula = sheet.When(context.Names.With("$global", globals).With("$local", locals)) };
        });
        context.ConfigOutput.BuildIn("Config/Segments", new { Version = context.ConfigOutput.ConfigVersion, GlobalVariables = globals, Segments = segments });
    }

    private static IEnumerable<ContentLine> Lines(IReadOnlyList<Source> sources, string name) => sources
        .SelectMany(source => source.Lines)
        .Where(line => line.Name is "segment" or "globals" ? line.Name == name : throw line.Fault("write \"segment\" with a name, or \"globals\""));
}
