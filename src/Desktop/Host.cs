using System;
using System.IO;
using Desktop.Graphics;
using Engine;
using Raylib_cs;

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

        Window.Measure(world.Screen);
        open();
        for (var elapsed = 0f; !world.HasQuit; elapsed = window.Show(hands.Look))
        {
            Window.Measure(world.Screen);
            NoticeFocus(world, hands);
            if (window.WantsToClose)
                world.Quit();

            graphics.Begin(world.Screen);
            world.Step(elapsed);
            graphics.End(world.Screen);
            if (options.Shot != "" && Time.Frame >= options.ShotAfter)
            {
                File.WriteAllBytes(options.Shot, graphics.ReadWindow(world.Screen).ToPng());
                break;
            }
        }

        world.Close();
    }

    private static void NoticeFocus(World world, PlayerHands hands)
    {
        // A new window gets the focus a moment after it opens; that is no loss of it.
        bool hasFocus = Raylib.IsWindowFocused();
        if (hasFocus == world.HasFocus || Time.RealNow < 1)
            return;
        if (!hasFocus)
            hands.LetGo();
        world.SetFocus(hasFocus);
    }
}
