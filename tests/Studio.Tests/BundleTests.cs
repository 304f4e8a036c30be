using System;
using System.IO;
using System.Linq;

namespace Studio.Tests;

public sealed class BundleTests : BuildTest
{
    [Fact]
    public void Each_bundle_is_a_pack_that_follows_its_folder()
    {
        Write("data/a.data", "one");
        Write("bundles/shop/data/b.data", "two");
        Write("bundles/old/data/c.data", "three");
        Assert.Equal(["data/a.data"], Build().Entries.Where(entry => !entry.StartsWith("Config/", StringComparison.Ordinal)));
        Assert.Equal("two", Build("shop").ReadText("data/b.data"));

        Directory.Delete(Path.Combine(Content, "bundles", "old"), recursive: true);
        Write("bundles/shop/data/b.data", "four");
        var before = File.GetLastWriteTimeUtc(Packed("core"));
        Assert.Equal("four", Build("shop").ReadText("data/b.data"));
        Assert.False(File.Exists(Packed("old")));
        Assert.Equal(before, File.GetLastWriteTimeUtc(Packed("core")));
    }
}
