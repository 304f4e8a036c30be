namespace Vandrel.KZ.Mediator.Identity;

/// <summary>The kinds of account that can lead to a player.</summary>
public enum AliasIdType
{
    Primary,
    Facebook,
    Email,
    AppleGameCenter,
    GooglePlay,
    PlatformIos,
    PlatformAndroid,
    PlatformMac,
    PlatformWindows,
    PlatformLinux,
    PlatformWebgl,
    Test,
}
