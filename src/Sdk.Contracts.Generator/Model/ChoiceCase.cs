namespace Contracts.Model;

/// <summary>One case of a choice, with what it holds.</summary>
public sealed record ChoiceCase(string Name, Kind Payload)
{
    public string Class => "@" + Name;
}
