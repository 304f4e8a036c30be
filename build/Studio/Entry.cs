namespace Studio;

/// <summary>One file of a pack.</summary>
/// <param name="Name">Its path inside the pack.</param>
/// <param name="File">The file with its bytes, from which the pack is written.</param>
/// <param name="Key">Changes with the bytes.</param>
internal sealed record Entry(string Name, string File, string Key);
