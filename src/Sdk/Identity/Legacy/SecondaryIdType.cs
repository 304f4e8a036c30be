namespace Vandrel.KZ;

/// <summary>The kinds of account as earlier versions called them, with the numbers that they still have.</summary>
public enum SecondaryIdType
{
    PRIMARY,
    IDP_FACEBOOK,
    IDP_EMAIL,
    IDP_APPLEGAMECENTER,
    IDP_GOOGLE_PLAY,
    PLATFORM_IOS,
    PLATFORM_ANDROID,
    PLATFORM_MAC,
    PLATFORM_WINDOWS,
    PLATFORM_LINUX,
    PLATFORM_WEBGL,
    TEST,
}
