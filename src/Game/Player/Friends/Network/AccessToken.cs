namespace Game;

/// <summary>With which the game speaks for the player at the social network.</summary>
/// <param name="UserId">His id there. It does not fit into 32 bits.</param>
public sealed record AccessToken(string TokenString, string UserId, IReadOnlyList<string> Permissions);
