using Desktop.Graphics;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>The machine as a program with a window has it.</summary>
internal sealed class DesktopPlatform(GraphicsDevice graphics) : Platform
{
    public override IGraphics Graphics => graphics;

    public override string Clipboard
    {
        get => Raylib.GetClipboardText_();
        set => Raylib.SetClipboardText(value);
    }
}
