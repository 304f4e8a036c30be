namespace Vandrel.KZ;

/// <summary>Whose time the SDK goes by. The numbers stand in the preferences.</summary>
public enum KZTimeUsageTypes
{
    UseDeviceTime,
    UseReliableServerTime,
    UseSpecifiedTime,
}
