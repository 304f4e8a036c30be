namespace Studio;

/// <summary>One file of a pack.</summary>
/// <param name="Name">Its path inside the pack.</param>
/// <param name="File">Where its bytes lie until the pack is written.</param>
/// <param name="Key">Another key means other bytes.</param>
internal sealed record Entry(string Name, string File, string Key);
