using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using Engine;
using Net.Vandrel.Pelican2.Apps;
using Vandrel.KZ.Json;

namespace Backend.Storage;

/// <summary>
/// The configuration and the other bundles, as plain files: those that were built with the game, and those that have been
/// published since. Old versions stay, because a game that still runs on one may yet ask for its files.
/// </summary>
public sealed class ContentStorage
{
    private const string Promoted = "promoted.json";
    private const string PromotedConfig = "config/" + Promoted;

    private readonly string published;
    private readonly Pack? built;
    private readonly Backstage stage;
    private readonly Calendar calendar;

    private ContentStorage(Backstage stage)
    {
        var options = stage.Options;
        (this.stage, calendar) = (stage, new Calendar(Find));
        published = FolderIn(options.DataFolder);
        var pack = Path.Combine(options.ContentFolder, "storage.pack");
        built = File.Exists(pack) ? Pack.Open(pack) : null;
    }

    /// <summary>Where a backend with that data folder keeps what has been published.</summary>
    public static string FolderIn(string dataFolder) => Path.Combine(dataFolder, "storage");

    /// <summary>A backend that is running serves it from now on.</summary>
    /// <returns>The version of its configuration.</returns>
    /// <exception cref="ContentException">It has other content for a version that is published; nothing was changed.</exception>
    public static uint Publish(Pack pack, string dataFolder)
    {
        var files = pack.Entries
            .Select(path => (Path: path, Place: SafeFile.Below(FolderIn(dataFolder), path)!, Bytes: pack.Read(path), IsList: IsList(path)))
            .ToList();
        if (files.Find(file => !file.IsList && File.Exists(file.Place) && !File.ReadAllBytes(file.Place).SequenceEqual(file.Bytes)).Path is { } changed)
            throw new ContentException(pack.Name, $"{changed} is published with other content. Raise its version.");

        // Nobody may hear of a version before all of it is there.
        foreach (var file in files.Where(file => file.IsList || !File.Exists(file.Place)).OrderBy(file => file.IsList))
            SafeFile.Write(file.Place, file.Bytes);
        return VersionOf(pack.Read(PromotedConfig));
    }

    internal static ContentStorage Open(Backstage stage)
    {
        var storage = new ContentStorage(stage);
        stage.ServeFiles("storage", storage.Read);
        return storage;
    }

    /// <summary>On the path that came with the game.</summary>
    internal int LevelCount => built?.Entries.Count(entry => entry.Contains("/levels/core_path/", StringComparison.Ordinal)) ?? 0;

    /// <summary>Null when there is nothing at that path.</summary>
    internal byte[]? Find(string path) => IsList(path) && IsOutdated() ? Built(path) : Published(path) ?? Built(path);

    /// <summary>What designers have listed there; empty when there is nothing at that path.</summary>
    internal List<T> ReadList<T>(string path) =>
        Find(path) is { } bytes ? IdlSerializer.Instance.Deserialize<List<T>>(Encoding.UTF8.GetString(bytes))! : [];

    /// <summary>Whether it tells which versions are current, and so changes under its name.</summary>
    private static bool IsList(string path) => path.Count(letter => letter == '/') < 2;

    private static uint VersionOf(byte[]? promoted) =>
        promoted == null ? 0 : IdlSerializer.Instance.Deserialize<ConfigRemote>(Encoding.UTF8.GetString(promoted))!.Version;

    /// <param name="address">Begins with the app's id. This backend has one app.</param>
    private byte[]? Read(string address) => address.Split('/', 2) is [var app, var path] && Guid.TryParse(app, out _) ? Serve(path) : null;

    private byte[]? Serve(string path)
    {
        if (path != Calendar.EventList)
            return Find(path) ?? calendar.Find(path);

        // Events and series are one plan: they come from the same publication.
        Func<string, byte[]?> plan = IsOutdated() || Published(path) == null ? Built : Published;
        return plan(path) is { } events && plan(Calendar.SeriesList) is { } series ? Calendar.List(events, series, stage.Now) : plan(path);
    }

    /// <summary>What was published for an older game must not hide what a newer one has brought.</summary>
    private bool IsOutdated() => built != null && VersionOf(Published(PromotedConfig)) is > 0 and var version && version < VersionOf(Built(PromotedConfig));

    private byte[]? Published(string path) =>
        !path.Contains('\0') && SafeFile.Below(published, path) is { } place && File.Exists(place) ? File.ReadAllBytes(place) : null;

    private byte[]? Built(string path) => built != null && built.Contains(path) ? built.Read(path) : null;
}
