using System;

namespace Vandrel.KZ.General.Traits;

/// <summary>A trait was read as a type that it does not have.</summary>
public sealed class GetInconsistentTraitType(string path, Type actualType, Type targetType)
    : ArgumentException($"Trait value \"{path}\" have a {actualType.Name} type. But trying to get {targetType.Name}");

/// <summary>A trait was given a value of a type that it cannot hold.</summary>
public sealed class SetInconsistentTraitType(string path, Type actualType, Type targetType)
    : ArgumentException($"Trait value \"{path}\" have a {actualType.Name} type. But trying to set {targetType.Name}");
