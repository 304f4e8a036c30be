using Newtonsoft.Json;

namespace Rpc.Marshaller;

/// <summary>A choice was written without a value, or read under the name of a case that it does not have.</summary>
public sealed class UnknownCaseException(string choice, string? found)
    : JsonSerializationException($"Unknown {choice} type: {found}");
