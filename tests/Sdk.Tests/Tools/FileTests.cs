using System;
using System.IO;
using System.IO.Compression;
using System.Linq;
using Engine.Tests;
using Vandrel.KZ.Mediator.Native;
using Vandrel.KZ.Mediator.Utils;
using Vandrel.KZ.Tools;

namespace Sdk.Tests.Tools;

public sealed class FileTests : WorldTest
{
    private readonly string root = Directory.CreateTempSubdirectory().FullName;

    public override void Dispose()
    {
        Directory.Delete(root, recursive: true);
        base.Dispose();
    }

    [Fact]
    public void Folders_are_copied_moved_and_emptied()
    {
        Directory.CreateDirectory(At("a/deep"));
        File.WriteAllText(At("a/top"), "new");
        File.WriteAllText(At("a/deep/low"), "");
        FileUtils.DirectoryCreateOrClean(At("flat"));
        File.WriteAllText(At("flat/top"), "old");

        FileUtils.DirectoryCopy(At("a"), At("flat"), copySubDirs: false);
        FileUtils.DirectoryCopy(At("a"), At("whole"));
        FileUtils.DirectoryCopy(At("none"), At("nowhere"));
        FileUtils.DirectoryMove(At("whole"), At("far/away/"));
        FileUtils.DirectoryCreateOrClean(At("a"));

        Assert.Equal(
            ["a", "far", "far/away", "far/away/deep", "far/away/deep/low", "far/away/top", "flat", "flat/top"],
            Directory.GetFileSystemEntries(root, "*", SearchOption.AllDirectories)
                .Select(path => Path.GetRelativePath(root, path).Replace('\\', '/')).Order(StringComparer.Ordinal));
        Assert.Equal("new", File.ReadAllText(At("flat/top")));
    }

    [Fact]
    public void Unzipping_returns_the_first_file_of_the_archive()
    {
        var packed = new MemoryStream();
        packed.Write(ZipUtils.Compress("first ✿"));
        Change(archive => archive.CreateEntry("second"));
        Assert.Equal("first ✿", ZipUtils.DecompressToString(packed.ToArray()));
        Change(archive => archive.Entries.ToList().ForEach(entry => entry.Delete()));
        Assert.Empty(ZipUtils.Decompress(packed.ToArray()));
        Assert.Throws<InvalidDataException>(() => ZipUtils.Decompress([1, 2, 3]));

        void Change(Action<ZipArchive> change)
        {
            using var archive = new ZipArchive(packed, ZipArchiveMode.Update, leaveOpen: true);
            change(archive);
        }
    }

    [Fact]
    public void Unpacking_more_than_the_size_limit_is_refused()
    {
        Assert.Equal(1 << 20, GZipUtils.Decompress(Zeros(megabytes: 1)).Length);
        Assert.Throws<InvalidDataException>(() => GZipUtils.Decompress(Zeros(megabytes: 129)));

        static byte[] Zeros(int megabytes)
        {
            var packed = new MemoryStream();
            using (var packer = new GZipStream(packed, CompressionLevel.Fastest))
                packer.Write(new byte[megabytes << 20]);
            return packed.ToArray();
        }
    }

    [Fact]
    public void Free_space_is_given_in_megabytes_for_the_disk_with_the_data_folder()
    {
        var told = NativeController.Platform.GetAvailableSpace();
        Assert.InRange(told / (new DriveInfo(World.Platform.DataFolder).AvailableFreeSpace >> 20), 0.5, 2);
    }

    private string At(string path) => Path.Combine(root, path);
}
