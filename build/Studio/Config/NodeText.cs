using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using Engine;
using Net.Vandrel.Pelican.Common;
using Net.Vandrel.Services.Common.Traits;

namespace Studio.Config;

/// <summary>One configuration as designers write it: groups, values and mutations. Several files may add to the same group.</summary>
internal sealed partial class NodeText(Library library)
{
    private readonly ValueText reader = new(library);
    private readonly Dictionary<string, List<string>> groups = new() { [""] = [] };
    private readonly Dictionary<string, (NodeVar Value, ContentLine? Line)> values = [];
    private readonly List<ContentLine> mutations = [];

    /// <summary>All that its values name, those of mutations and of <see cref="ReadInPlaceOf"/> included.</summary>
    public IReadOnlyCollection<ConfigFile> Files => reader.Files;

    /// <summary>The paths that a formula can read behind <c>$config.</c></summary>
    public Dictionary<string, TraitDataType> Readable => values
        .Where(one => ValueText.DataTypeOf(one.Value.Value) != null).ToDictionary(one => one.Key, one => ValueText.DataTypeOf(one.Value.Value)!.Value);

    /// <summary>Takes the lines of a file from its left edge.</summary>
    public void Add(IEnumerable<ContentLine> lines)
    {
        foreach (var line in lines)
        {
            if (line.Name == "mutation")
                mutations.Add(line);
            else
                Add(line.Name, line);
        }
    }

    /// <summary>Adds a file that no line names.</summary>
    public void Declare(string path, ConfigFile file)
    {
        Enter(path, null);
        values[path] = (reader.Of(file), null);
    }

    /// <summary>Null where there is no value.</summary>
    public NodeVar? Find(string path) => values.GetValueOrDefault(path).Value;

    /// <summary>Whether there is a group at that path.</summary>
    public bool Has(string path) => groups.ContainsKey(path);

    /// <summary>Reads the line's value as another one for that path.</summary>
    public NodeVar ReadInPlaceOf(string path, ContentLine line, FormulaNames names) =>
        reader.ReadLike(Find(path) ?? throw line.Fault($"there is no value at the path \"{path}\""), line, names);

    /// <param name="line">A path that the game cannot start without, and its kind.</param>
    public void Demand(ContentLine line)
    {
        var kind = groups.ContainsKey(line.Name) ? "group" : Find(line.Name) is { } value ? ValueText.KindOf(value) : null;
        if (kind == null)
            throw line.Fault($"the game needs \"{line.Name}\", and no file has it");
        if (kind != line.Value && (line.Value, kind) is not ("number" or "long", "int"))
            throw (values.GetValueOrDefault(line.Name).Line ?? line).Fault($"the game needs \"{line.Name}\" as {line.Value}, not as {kind}");
    }

    /// <param name="names">What its formulas may name, which is known only when all files have been seen.</param>
    public (List<Node> Nodes, List<Mutation> Mutations) Finish(FormulaNames names)
    {
        foreach (var (value, line) in values.Values)
        {
            if (value is NodeVar.nfo)
                reader.Read(line!, names);
        }

        return (NodesOf(""), ReadMutations(names));
    }

    private static string Join(string path, string name) => path == "" ? name : $"{path}.{name}";

    /// <summary>What the line holds, by name; null for a single value. The items of a list are called 0, 1, 2.</summary>
    private static IEnumerable<(string Name, ContentLine Line)>? ChildrenOf(ContentLine line)
    {
        if (line.Value.StartsWith('[') || (line.Value == "" && line.Below is [{ Name: "-" }, ..]))
            return line.Items().Select((item, index) => (index.ToString(CultureInfo.InvariantCulture), item));
        var isGroup = line.Value == "" || line.Value.StartsWith('{') || (line.Name == "-" && line.Below.Count > 0);
        return isGroup ? line.Members().Select(member => (member.Name, member)) : null;
    }

    private void Add(string path, ContentLine line)
    {
        if (ChildrenOf(line) is not { } children)
        {
            Enter(path, line);
            values[path] = (reader.Read(line, null), line);
            return;
        }

        Open(path, line);
        foreach (var (name, child) in children)
            Add(Join(path, name), child);
    }

    private void Open(string path, ContentLine? line)
    {
        if (groups.ContainsKey(path))
            return;
        Enter(path, line);
        groups[path] = [];
    }

    /// <summary>Gives a new path its place in its group.</summary>
    private void Enter(string path, ContentLine? line)
    {
        var dot = path.LastIndexOf('.');
        var name = path[(dot + 1)..];
        if (dot == 0 || name is "" or "-" || !name.All(letter => char.IsLetterOrDigit(letter) || letter is '_' or '-'))
            throw Fault($"\"{path}\" is no path: names have letters, digits, _ and -, with one dot between them");
        if (values.TryGetValue(path, out var other))
            throw Fault($"\"{path}\" has a value already{(other.Line == null ? "" : $", in {other.Line.File}:{other.Line.Number}")}");
        if (groups.ContainsKey(path))
            throw Fault($"\"{path}\" is a group already");
        var group = dot < 0 ? "" : path[..dot];
        Open(group, line);
        groups[group].Add(name);

        ContentException Fault(string fault) => line?.Fault(fault) ?? new ContentException("levels:1", fault);
    }

    private List<Node> NodesOf(string group) => groups[group].ConvertAll<Node>(name => Join(group, name) is var path && Find(path) is { } value
        ? new Node.va(new NodeValue(name, null, path, null, value))
        : new Node.gr(new NodeGroup(NodesOf(path), name, null, path, null)));
}
