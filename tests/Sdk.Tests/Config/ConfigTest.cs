using System;
using System.Collections.Generic;
using System.IO;
using System.IO.Compression;
using System.Linq;
using System.Text;
using Engine;
using Net.Vandrel.Pelican.Common;
using Vandrel.KZ;
using Vandrel.KZ.Bundles;
using Vandrel.KZ.General;
using Vandrel.KZ.General.Traits;
using static Sdk.Tests.Config.TestBundle;

namespace Sdk.Tests.Config;

/// <summary>The SDK of a game that came with version 1 of its configuration.</summary>
public abstract class ConfigTest : OnlineTest
{
    /// <summary>A trait that every player has.</summary>
    protected const string Friends = "$Profile.TotalFriends";

    protected string BuiltIn { get; set; } = Document(1, [Value("price", 100)]);

    /// <summary>Files that are not delayed are packed with the game.</summary>
    protected List<TestFile> BuiltInFiles { get; } = [];

    /// <summary>Called in each run, before the SDK starts.</summary>
    protected Action<Settings>? Prepare { get; set; }

    protected static ConfigController Controller => KZConfig.Controller;

    protected static void SetFriends(int count) => ApiTraitsHelper.SetInt(Friends, count);

    protected override void Configure(Settings settings)
    {
        var packed = new MemoryStream();
        using (var package = new ZipArchive(packed, ZipArchiveMode.Create))
        {
            foreach (var file in BuiltInFiles.Where(file => !file.IsDelayed))
            {
                using var entry = package.CreateEntry(file.Location).Open();
                entry.Write(file.Bytes);
                settings.Bundles.BundledFiles[file.Location] = "all";
            }
        }

        settings.Bundles.DefaultConfigVersion = 1;
        settings.Bundles.DelayedFiles[new ReferenceFile(FileSource.Config, 0, 1)] =
            [.. BuiltInFiles.Where(file => file.IsDelayed).Select(file => new BundleFile { File = new(file.Location, 0, file.Sha256), DelayedDownload = true })];
        Assets.Add(new Resources(new() { ["Config/DefaultConfig.json"] = Encoding.UTF8.GetBytes(BuiltIn), ["Binaries/all.zip"] = packed.ToArray() }));
        Prepare?.Invoke(settings);
    }

    /// <summary>Waits until the running check for updates, or a new one, has succeeded.</summary>
    protected void Check()
    {
        var hasEnded = false;
        Controller.OnConfigDownloadedOrSkipped += () => hasEnded = true;
        KZConfig.DownloadRemoteUpdates();
        Await(() => hasEnded);
    }

    /// <summary>Begins a new run, and applies the published version.</summary>
    protected void StartAndUpdate()
    {
        Start();
        Check();
        Assert.True(KZConfig.ApplyLocalUpdates());
    }

    /// <summary>Advances game time until the condition is true, so that retries become due.</summary>
    protected void Outlast(Func<bool> condition) => Await(() =>
    {
        Pass(1);
        return condition();
    });

    protected int Requests(string file) => Server.Calls(file).Count(call => call.Is("storage"));

    protected string[] StoredFiles() => [.. Directory.GetFiles(Path.Combine(FolderOf(), "fileStorage")).Select(path => Path.GetFileName(path)).Order()];

    internal sealed class Resources(Dictionary<string, byte[]> files) : IContentFiles
    {
        public string Name => "core";

        public IReadOnlyCollection<string> Entries => files.Keys;

        public byte[] Read(string entry) => files[entry];
    }
}
