using System;
using System.IO;
using Desktop.Graphics;
using Engine;

namespace Desktop;

/// <summary>Opens a window and steps a world in it until one of the two wants to end.</summary>
internal static class Host
{
    /// <param name="open">Fills the world before its first frame.</param>
    public static void Run(Options options, Action open)
    {
        using var window = new Window("Glimmerhold", options.Size);
        using var graphics = new GraphicsDevice();
        var platform = options.DataFolder == "" ? new DesktopPlatform(graphics) : new DesktopPlatform(graphics) { DataFolder = options.DataFolder };
        using var world = new World(platform);
        using var sound = options.Shot == "" ? new SoundDevice(world.Sound) : null;
        var hands = new PlayerHands(world);
        var attention = new Attention(world, hands);

        Window.Measure(world.Screen);
        open();
        window.SetIcon(Assets.Load<Texture>("ui/app"));
        for (var elapsed = 0f; !world.HasQuit; elapsed = window.Show(hands.Look))
        {
            Window.Measure(world.Screen);
            attention.Look();
            if (window.WantsToClose)
                world.Quit();

            graphics.Begin(world.Screen);
            world.Step(elapsed);
            graphics.End(world.Screen);
            platform.CursorPicture.Draw(graphics, world);
            if (options.Shot != "" && Time.Frame >= options.ShotAfter)
            {
                File.WriteAllBytes(options.Shot, graphics.ReadWindow(world.Screen).ToPng());
                break;
            }
        }

        world.Close();
    }
}
