namespace Vandrel.KZ.Mediator.LogonStrategy;

/// <summary>How this installation is named in traits and events.</summary>
public interface IDeviceIdentity
{
    string DeviceId { get; }

    /// <summary>Where the id came from, such as "RUID".</summary>
    string DeviceIdKind { get; }
}
