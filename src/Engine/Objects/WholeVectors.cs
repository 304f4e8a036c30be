namespace Engine;

/// <summary>A place on a grid.</summary>
public record struct Vector2Int(int X, int Y);

/// <summary>A place on a grid with layers.</summary>
public record struct Vector3Int(int X, int Y, int Z);
