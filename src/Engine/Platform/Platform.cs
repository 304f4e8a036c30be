using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Reflection;

namespace Engine;

/// <summary>
/// What the world asks of the machine around it. This one has no window, no graphics and no sound, and is complete:
/// everything runs on it. The desktop program overrides what a window can do better.
/// </summary>
public class Platform
{
    /// <summary>The name by which servers know this program.</summary>
    public string Identifier => Assembly.GetEntryAssembly()?.GetName().Name ?? "";

    public string Version => Assembly.GetEntryAssembly()?.GetName().Version?.ToString(3) ?? "0.0.0";

    /// <summary>What tells this build from others, each with its name. Only a published program knows its revision.</summary>
    public IEnumerable<(string Name, string Value)> Build =>
    [
        ("Build Number", Version),
        .. from fact in Assembly.GetEntryAssembly()?.GetCustomAttributes<AssemblyMetadataAttribute>() ?? []
           where fact.Key.StartsWith("Build ", StringComparison.Ordinal)
           select (fact.Key, fact.Value ?? ""),
    ];

    /// <summary>Where state is kept between runs. The whole path, which means the same wherever it is put together with others.</summary>
    public virtual string DataFolder { get; init => field = Path.GetFullPath(value); } = Path.Combine(Path.GetTempPath(), "glimmerhold-" + Environment.ProcessId);

    /// <summary>Where the built content packs lie.</summary>
    public virtual string ContentFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "content");

    public virtual IGraphics Graphics { get; init; } = new NoGraphics();

    /// <summary>The dots per inch of the screen, as its system counts them.</summary>
    public virtual float Dpi => 96;

    /// <summary>The whole screen on which the window lies, in pixels. Nothing without one.</summary>
    public virtual (int Width, int Height) DisplaySize => default;

    public virtual string Clipboard { get; set; } = "";

    /// <summary>The name of a cursor picture, or empty for the system's arrow.</summary>
    public virtual string Cursor { get; set; } = "";

    /// <summary>The system lets the game send word while the player is away.</summary>
    public virtual bool AllowsNotifications => false;

    /// <summary>The system has begun to run short of memory.</summary>
    public virtual bool IsLowOnMemory => false;

    /// <summary>The address by which somebody has sent the player here; empty for a start of his own.</summary>
    public virtual string StartAddress { get; init; } = "";

    /// <summary>
    /// Shows a web page in the player's browser, in answer to his press and never by itself: content from servers could ask for
    /// it. Only http and https addresses are opened.
    /// </summary>
    public bool OpenAddress(string address)
    {
        if (!World.Current.Input.IsAnswering
            || !Uri.TryCreate(address, UriKind.Absolute, out var uri)
            || (uri.Scheme != Uri.UriSchemeHttp && uri.Scheme != Uri.UriSchemeHttps))
            return false;
        return OpenBrowser(uri);
    }

    protected virtual bool OpenBrowser(Uri address) => false;
}
