using System;
using Net.Vandrel.Services.Shared;

namespace Vandrel.KZ.Mediator;

/// <summary>A service has answered with a refusal.</summary>
public sealed class GenericFailureException(GenericFailure failure) : Exception($"{failure.Message}. Code: {failure.Code}")
{
    public string? FailureMessage { get; } = failure.Message;

    public GenericFailureCode FailureCode { get; } = failure.Code;
}
