using System;
using Engine;
using Vandrel.KZ.Core.Persistence;
using Environment = Net.Vandrel.Pelican.Common.Environment;

namespace Vandrel.KZ.General;

/// <summary>What the build tells the SDK about itself: who it is to the backend, and where that is.</summary>
public sealed class Settings : DataAsset
{
    public GeneralApplicationSettings General { get; set; } = new();

    public GlobalLogSettings Log { get; set; } = new();

    public TraitsSettings Traits { get; set; } = new();

    public TelemetrySettings Telemetry { get; set; } = new();

    public AnalyticsSettings Analytics { get; set; } = new();

    public InventoryItemsSettings Items { get; set; } = new();

    public string AppIdString => General.AppIdString;

    public Guid AppId => AppIdString == "" ? Guid.Empty : Guid.Parse(AppIdString);

    public Environment Environment => Environment.Live;
}

public sealed class GeneralApplicationSettings
{
    /// <summary>Also the password of the state files.</summary>
    public string AppIdString { get; set; } = "";

    /// <summary>Never change these two in a game that is out: the files of its players could not be read any more.</summary>
    public string CryptographySalt { get; set; } = BasePersistenceManager.CRYPTOGRAPHY_SALT;

    public string CryptographyVector { get; set; } = BasePersistenceManager.CRYPTOGRAPHY_VECTOR;

    /// <summary>All time limits are in seconds.</summary>
    public int HttpRequestTimeout { get; set; } = 30;

    public int SocketConnectionTimeout { get; set; } = 30;

    public int SocketRequestTimeout { get; set; } = 30;
}
