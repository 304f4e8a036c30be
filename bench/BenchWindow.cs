using System;
using System.Globalization;
using System.Linq;
using Desktop;

namespace Bench;

/// <summary>The window in which the whole game is measured: narrow, or as wide as WINDOW says, such as 1920x1080.</summary>
internal static class BenchWindow
{
    public static Window Open()
    {
        var size = Environment.GetEnvironmentVariable("WINDOW")?.Split('x').Select(static word => int.Parse(word, CultureInfo.InvariantCulture)).ToArray();
        return new Window("Glimmerhold", size is [var width, var height] ? (width, height) : (540, 960));
    }
}
