using System.Collections.Generic;
using System.Linq;
using Engine;
using Net.Vandrel.Pelican.Common;
using Vandrel.KZ.General;

namespace Studio.Config;

/// <summary>Reads the variables of segments and flows: a name and an initial value, which also determines the type.</summary>
internal static class VariableText
{
    public static Dictionary<string, IGenericVariable> Read(IEnumerable<ContentLine> lines, Library library)
    {
        Dictionary<string, IGenericVariable> variables = [];
        foreach (var line in lines)
        {
            if (!line.Name.All(letter => char.IsLetterOrDigit(letter) || letter == '_'))
                throw line.Fault("the name of a variable has only letters, digits and underscores");
            if (!variables.TryAdd(line.Name, Value(line, library)))
                throw line.Fault($"there is a variable {line.Name} already");
        }

        return variables;
    }

    /// <summary>Adds these variables to the names, each with the name of its group in front.</summary>
    public static FormulaNames With(this FormulaNames names, string group, Dictionary<string, IGenericVariable> variables) =>
        names with { Members = names.Members.Union(variables.Keys.Select(name => $"{group}.{name}")) };

    private static IGenericVariable Value(ContentLine line, Library library) => new ValueText(library).Read(line, null) switch
    {
        NodeVar.nin number => new Int64Variable(number.Value.Val),
        NodeVar.nlo number => new Int64Variable(number.Value.Val),
        NodeVar.ndb number => new Float64Variable(number.Value.Val),
        NodeVar.nbo flag => new BoolVariable(flag.Value.Val),
        NodeVar.nst text => new StringVariable(text.Value.Val),
        NodeVar.ndt time => new DateTimeVariable(time.Value.Val),
        _ => throw line.Fault("a variable holds a number, yes or no, a text or a time"),
    };
}
