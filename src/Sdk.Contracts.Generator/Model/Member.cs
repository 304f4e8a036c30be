namespace Contracts.Model;

/// <summary>A field of a record, a part of an identifier or an argument of a method.</summary>
public sealed record Member(string Key, bool IsOptional, Kind Kind)
{
    public string Type => IsOptional ? Kind.Type + "?" : Kind.Type;

    public string Name => Key.Substring(0, 1).ToUpperInvariant() + Key.Substring(1);

    /// <summary>Many keys are words of C# too, hence the sign before them.</summary>
    public string Parameter => "@" + Key.Substring(0, 1).ToLowerInvariant() + Key.Substring(1);

    /// <summary>A class cannot have a member of its own name.</summary>
    public string NameIn(string type) => Name == type ? Name + "_" : Name;
}
