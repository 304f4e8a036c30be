namespace Studio;

/// <summary>The folders that a build reads and writes.</summary>
/// <param name="Content">The content as designers write it.</param>
/// <param name="Packs">The packs that the game loads.</param>
/// <param name="Cache">The results of earlier builds, to be used again.</param>
/// <param name="Fonts">The font files that font descriptions name.</param>
internal sealed record Folders(string Content, string Packs, string Cache, string Fonts);
