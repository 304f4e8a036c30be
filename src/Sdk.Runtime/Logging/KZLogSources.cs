namespace Vandrel.KZ.Core;

/// <summary>The parts of the SDK that report.</summary>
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
