using System;

namespace Vandrel.KZ.Bundles.Segments.Exceptions;

public sealed class SegmentDoesNotExistException(string segmentName) : Exception($"Segment \"{segmentName}\" does not exist.");

public sealed class SegmentVariableDoesNotExistException(string? segmentName, string variableName)
    : Exception($"Segment \"{segmentName}\" does not contains variable \"{variableName}\".");

public sealed class InconsistentSegmentVariableTypeException(string? segmentName, string variableName, Type actualType, Type targetType)
    : Exception($"Variable \"{variableName}\" in segment \"{segmentName}\" has a {actualType.Name} type. But trying to get {targetType.Name}");
