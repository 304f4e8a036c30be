using Newtonsoft.Json;

namespace Rpc.Marshaller;

/// <summary>An object lacks a key without which its record means nothing.</summary>
public sealed class MissingKeyException(string record, string key)
    : JsonSerializationException($"{record} has no \"{key}\".");
