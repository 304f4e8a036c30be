namespace Vandrel.KZ.Core;

/// <summary>The parts of the SDK that write to the log.</summary>
public enum KZLogSources
{
    NotDefined,
    Notification,
    Dashwire,
    Flows,
    Ladders,
    Analytics,
    Bundles,
    Store,
    AppFlow,
    LowLevel,
    Transport,
    FileLoader,
    Facebook,
    Tallyhouse,
    Nevrin,
    Teams,
}
