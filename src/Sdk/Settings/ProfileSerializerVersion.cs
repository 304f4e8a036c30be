namespace Vandrel.KZ.Mediator.PlayerProfile;

/// <summary>How the game's save object becomes records.</summary>
public enum ProfileSerializerVersion
{
    Legacy = 1,
    Advanced = 2,
}
