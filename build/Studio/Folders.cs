namespace Studio;

/// <summary>Where a build reads and writes.</summary>
/// <param name="Content">What people make.</param>
/// <param name="Packs">What the game loads.</param>
/// <param name="Cache">What earlier builds made, to be used again.</param>
/// <param name="Fonts">The font files that font descriptions name.</param>
internal sealed record Folders(string Content, string Packs, string Cache, string Fonts);
