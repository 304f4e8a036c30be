using System;

namespace Vandrel.KZ.General;

/// <summary>Where the backend's services are. Every address ends in "/".</summary>
public interface IEnvironmentEndpoints
{
    /// <summary>The content storage.</summary>
    Uri DataStorage { get; }
    Uri Markwell { get; }
    Uri Coffer { get; }
    Uri Whirlen { get; }
    Uri Pingora { get; }
    Uri Scrivane { get; }
    Uri Teams { get; }
    Uri Tallyhouse { get; }
    Uri Dashwire { get; }
    Uri Nevrin { get; }
}
