using System;
using Net.Vandrel.Services.Shared;

namespace Backend;

/// <summary>Answers a call with a <see cref="GenericFailure"/> from however deep, and takes back all that it has written.</summary>
internal sealed class Refusal(GenericFailureCode code, string message) : Exception(message)
{
    public GenericFailure Failure => new(null, [], code, Message);
}

/// <summary>The body is not what the method takes. The answer is 400, and nothing is written.</summary>
internal sealed class MalformedCall(string message) : Exception(message);
