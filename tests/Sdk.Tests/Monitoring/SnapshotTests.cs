using System.IO;
using System.IO.Compression;
using System.Linq;
using Vandrel.KZ;
using Vandrel.KZ.General;
using Vandrel.KZ.General.Traits;

namespace Sdk.Tests.Monitoring;

/// <summary>States that tests keep and come back to.</summary>
public class SnapshotTests : OnlineTest
{
    public SnapshotTests() => IsOffline = true;

    [Fact]
    public void The_next_start_finds_what_was_restored_and_no_later_event()
    {
        Start();
        ApiTraitsHelper.SetLong("Gold", 7);
        Report(60);
        Quit();
        SwitchOn();
        KZSnapshot.SaveSnapshot("rich.snp.one");
        Assert.Equal(["rich.one"], KZSnapshot.GetAllSnapshots());

        KZApi.Init(new EmptyProfile());
        ApiTraitsHelper.SetLong("Gold", 0);
        var kept = KZMonitoring.GetAnalyticsEventsQueue()!.Count;
        Report(120);
        Quit();
        SwitchOn();
        var later = Path.Combine(FolderOf(), "later.kz");
        File.WriteAllText(later, "");
        Assert.True(KZSnapshot.LoadSnapshot("rich.snp.one"));
        KZApi.Init(new EmptyProfile());
        Assert.Equal((7L, kept, true), (ApiTraitsHelper.GetLong("Gold"), KZMonitoring.GetAnalyticsEventsQueue()!.Count, File.Exists(later)));

        static void Report(int events)
        {
            for (var i = 0; i < events; i++)
                KZTesting.TestFinished("suite", "name", "passed", i, events, 1, null, null, "run");
        }
    }

    [Theory]
    [InlineData("../outside.kz")]
    [InlineData("deeper/inside.kz")]
    [InlineData("profile.txt")]
    public void An_archive_with_anything_else_in_it_writes_nothing(string entry)
    {
        SwitchOn();
        Directory.CreateDirectory(Path.Combine(FolderOf(), "Snapshots"));
        using (var archive = ZipFile.Open(Path.Combine(FolderOf(), "Snapshots", "bad.snp"), ZipArchiveMode.Create))
        {
            archive.CreateEntry("context.kz");
            archive.CreateEntry(entry);
        }

        Assert.False(KZSnapshot.LoadSnapshot("bad"));
        Assert.Single(TakeErrors());
        Assert.Equal(["bad.snp"], Directory.GetFiles(Path.GetDirectoryName(FolderOf())!, "*", SearchOption.AllDirectories).Select(Path.GetFileName));
    }

    [Fact]
    public void An_archive_whose_files_would_fill_the_memory_together_is_refused()
    {
        SwitchOn();
        Directory.CreateDirectory(Path.Combine(FolderOf(), "Snapshots"));
        using (var archive = ZipFile.Open(Path.Combine(FolderOf(), "Snapshots", "vast.snp"), ZipArchiveMode.Create))
        {
            for (var i = 0; i < 3; i++)
            {
                using var entry = archive.CreateEntry($"{i}.kz", CompressionLevel.Fastest).Open();
                for (var megabytes = 0; megabytes < 43; megabytes++)
                    entry.Write(new byte[1 << 20]);
            }
        }

        Assert.False(KZSnapshot.LoadSnapshot("vast"));
        Assert.Single(TakeErrors());
        Assert.Empty(Directory.GetFiles(FolderOf(), "*.kz"));
    }

    [Fact]
    public void Names_stay_in_their_folder_and_never_replace_each_other_by_accident()
    {
        SwitchOn();
        Assert.True(KZSnapshot.RemoveSnapshot("one"));
        KZSnapshot.SaveSnapshot("one");
        KZSnapshot.SaveSnapshot("one");
        KZSnapshot.SaveSnapshot("two");
        Assert.False(KZSnapshot.RenameSnapshot("one", "two"));
        Assert.False(KZSnapshot.RenameSnapshot("one", "../three"));
        Assert.False(KZSnapshot.RenameSnapshot("none", "three"));
        Assert.True(KZSnapshot.RenameSnapshot("one", "three"));
        Assert.True(KZSnapshot.RemoveSnapshot("two"));
        Assert.Equal(["three"], KZSnapshot.GetAllSnapshots());
        Assert.Throws<System.ArgumentException>(() => KZSnapshot.SaveSnapshot("../four"));
    }

    protected override void Configure(Settings settings) =>
        settings.Traits = new TraitsSettings { Version = 1, Traits = [new("Gold", new Int64Variable(1))] };
}
