using System;
using System.Buffers.Binary;
using System.IO;
using System.IO.Compression;
using System.Text;

namespace Engine.Tests.Content;

public class PackTests
{
    private const string Text = "Lanterns, lanterns, lanterns, lanterns.";

    [Theory]
    [InlineData(CompressionLevel.NoCompression)]
    [InlineData(CompressionLevel.Optimal)]
    public void An_open_pack_stays_readable_after_another_file_has_replaced_it(CompressionLevel level)
    {
        var file = Path.GetTempFileName();
        File.WriteAllBytes(file, Zip(level, "texts/a.texts", "empty"));
        var pack = Pack.Open(file);
        File.Delete(file);
        File.WriteAllBytes(file, Zip(level, "another"u8.ToArray(), "texts/b.texts"));

        Assert.Equal(Text, pack.ReadText("texts/a.texts"));
        Assert.False(pack.Contains("texts/b.texts"));
        File.Delete(file);
    }

    [Theory]
    [InlineData(CompressionLevel.NoCompression)]
    [InlineData(CompressionLevel.Optimal)]
    public void A_pack_inside_another_pack_can_be_read(CompressionLevel level)
    {
        var file = Path.GetTempFileName();
        File.WriteAllBytes(file, Zip(level, Zip(CompressionLevel.Optimal, "a", "b"), "first", "inner.zip"));
        var inner = Pack.Open(file).OpenInside("inner.zip");
        Assert.Equal(("a b", Text), (string.Join(' ', inner.Entries), inner.ReadText("b")));
        File.Delete(file);
    }

    [Fact]
    public void A_pack_that_is_cut_short_anywhere_is_refused_with_its_name()
    {
        var whole = Zip(CompressionLevel.Optimal, "a", "b");
        for (var length = 0; length < whole.Length; length++)
            AssertRefused(whole[..length]);
    }

    [Theory]
    [InlineData("../a")]
    [InlineData("a/../../b")]
    [InlineData("/a")]
    [InlineData("C:a")]
    [InlineData("a\\b")]
    public void Names_that_could_lead_out_of_a_folder_are_refused(string name) => AssertRefused(Zip(CompressionLevel.Optimal, name));

    [Fact]
    public void Forged_sizes_and_offsets_are_refused()
    {
        // Offsets of the directory's record: packed size, size, and where the entry begins.
        foreach (var field in new[] { 20, 24, 42 })
            foreach (var forged in new uint[] { uint.MaxValue, int.MaxValue, 100_000 })
            {
                var pack = Zip(CompressionLevel.Optimal, "a");
                var record = pack.AsSpan().IndexOf("PK\x01\x02"u8);
                BinaryPrimitives.WriteUInt32LittleEndian(pack.AsSpan(record + field), forged);
                AssertRefused(pack);
            }
    }

    private static void AssertRefused(byte[] bytes)
    {
        var fault = Assert.Throws<ContentException>(() =>
        {
            var pack = Pack.Open("shop.pack", bytes);
            foreach (var entry in pack.Entries)
                pack.Read(entry);
        });
        Assert.StartsWith("shop.pack", fault.Message);
    }

    private static byte[] Zip(CompressionLevel level, params string[] names) => Zip(level, Encoding.UTF8.GetBytes(Text), names);

    private static byte[] Zip(CompressionLevel level, byte[] content, params string[] names)
    {
        using var file = new MemoryStream();
        using (var zip = new ZipArchive(file, ZipArchiveMode.Create, leaveOpen: true))
            foreach (var name in names)
                using (var entry = zip.CreateEntry(name, level).Open())
                    entry.Write(content);
        return file.ToArray();
    }
}
