using System;
using System.IO;
using System.Reflection.PortableExecutable;

namespace Desktop.Tests;

public class PrecompiledTests
{
    /// <summary>The game would start without it as well, only with late frames, and nobody might notice.</summary>
    [Theory]
    [InlineData("Engine")]
    [InlineData("Game")]
    [InlineData("Newtonsoft.Json")]
    public void TheProgramsLibrariesHoldMachineCode(string library)
    {
        var output = AppContext.BaseDirectory.Replace(Path.Combine("tests", "Desktop.Tests"), Path.Combine("src", "Desktop"));
        if (!output.Contains("Release"))
            return;
        using var file = new PEReader(File.OpenRead(Path.Combine(output, library + ".dll")));
        Assert.NotEqual(0, file.PEHeaders.CorHeader!.ManagedNativeHeaderDirectory.Size);
    }
}
