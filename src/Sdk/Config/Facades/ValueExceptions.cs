using System;

namespace Vandrel.KZ;

/// <summary>Nothing stands at a path.</summary>
public sealed class KZNotFoundValueException(string path) : Exception($"Value \"{path}\" not found.");

/// <summary>What stands at a path is of another kind.</summary>
public sealed class KZWrongTypeException(string path, Type? expectedType, Type? actualType)
    : Exception($"Value \"{path}\" isn't type {expectedType?.FullName} (but {actualType?.FullName}).");
