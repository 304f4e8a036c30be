using Net.Vandrel.Services.Markwell;

namespace Vandrel.KZ.Mediator.Identity;

/// <summary>What the identity service last said of the player.</summary>
public sealed class UserCredentials
{
    public string? CurrentJwt { get; set; }

    /// <summary>What stands in the token.</summary>
    public PublicIdentityStruct? PublicIdentity { get; set; }

    public PrivateIdentity? PrivateIdentity { get; set; }

    public ExtraGeoIP? GeoData { get; set; }
}

/// <summary>What it takes to get a token: to sign up, nothing, or to log in.</summary>
public enum CredentialsStatus
{
    NoCredentials,
    HasAllCredentials,
    TokenOutdated,
}
