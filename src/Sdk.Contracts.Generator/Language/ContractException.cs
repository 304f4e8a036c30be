using System;

namespace Contracts.Language;

/// <summary>Says what is wrong in a contract file, and where.</summary>
public sealed class ContractException(Place place, string message) : Exception(message)
{
    public Place Place { get; } = place;
}
