using System;
using System.IO;
using Desktop;
using Desktop.Graphics;
using Engine;

namespace Bench;

/// <summary>A machine without a window, until somebody wants to see what is on its screen.</summary>
internal sealed class LatePicture : Platform
{
    /// <summary>Pictures are unpacked, and dialogs measured, over some frames.</summary>
    private const int FramesToDevelop = 10;

    private readonly IGraphics none = new NoGraphics();
    private IGraphics? graphics;
    private (Window window, GraphicsDevice device)? camera;

    public override IGraphics Graphics => graphics ?? none;

    /// <returns>Where the picture is.</returns>
    public string Take() => Take(Path.Combine(Path.GetTempPath(), $"journey-{Environment.ProcessId}.png"));

    /// <summary>The window stays open for the next one: textures live as long as it does.</summary>
    public string Take(string file)
    {
        try
        {
            camera ??= (new Window("Glimmerhold", (540, 960)), new GraphicsDevice());
            var device = camera.Value.device;
            var screen = World.Current.Screen;
            Window.Measure(screen);
            graphics = device;
            for (var frame = 0; frame < FramesToDevelop; frame++)
            {
                device.Begin(screen);
                World.Current.Step(0);
                device.End(screen);
            }

            File.WriteAllBytes(file, device.ReadWindow(screen).ToPng());
            return "Picture: " + file;
        }
        catch (InvalidOperationException nothingToShowItOn)
        {
            return nothingToShowItOn.Message;
        }
        finally
        {
            graphics = null;
        }
    }
}
