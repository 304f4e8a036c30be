using System;

namespace Vandrel.KZ.Mediator.Exchange;

/// <summary>Names a value that one player has left for another.</summary>
public readonly record struct ExchangeIdentifier(Guid Author, Guid Target, string Key, string Group);
