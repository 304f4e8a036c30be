using Contracts.Language;

namespace Contracts.Model;

/// <summary>A definition and its namespace.</summary>
public sealed class Declaration(ContractFile file, Definition definition)
{
    public ContractFile File { get; } = file;
    public Definition Definition { get; } = definition;

    public string Name => Definition.Name.Text;
    public string Namespace => File.Namespace.Text;

    /// <summary>The namespace as it is written in messages.</summary>
    public string Package => Namespace.ToLowerInvariant();

    public string FullName => Namespace + "." + Name;

    /// <summary>
    /// How generated code names the type. Some types and namespaces have the same name, so this name always starts at the root.
    /// </summary>
    public string Type => "global::" + FullName;

    public bool IsMixin => Definition is RecordDefinition { IsMixin: true };
}
