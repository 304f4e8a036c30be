using System;
using System.Numerics;
using Engine;

namespace Desktop;

internal static class Program
{
    private static int Main(string[] words)
    {
        EngineLog.Written += static entry => Console.Error.WriteLine($"{entry.Level}: {entry.Message}");
        try
        {
            Host.Run(Options.Read(words), _ => FirstLight.Open());
            return 0;
        }
        catch (FormatException mistake)
        {
            Console.Error.WriteLine(mistake.Message);
            return 2;
        }
    }
}

/// <summary>Something to look at until there are scenes.</summary>
internal static class FirstLight
{
    public static void Open()
    {
        new SceneObject("Camera").AddComponent<Camera>().Background = new Color(0.055f, 0.165f, 0.23f);
        var pixels = new byte[64 * 64 * 4];
        for (var i = 0; i < 64 * 64; i++)
        {
            var distance = new Vector2((i % 64) - 31.5f, (i / 64) - 31.5f).Length() / 32;
            var alpha = (byte)(Math.Clamp((1 - distance) * 16, 0, 1) * 255);
            for (var channel = 0; channel < 4; channel++)
                pixels[(i * 4) + channel] = alpha;
        }

        var sprite = new Sprite { Texture = new Texture(64, 64, pixels), Area = new Rect(0, 0, 1, 1), Size = new Vector2(64), Visible = new Rect(0, 0, 64, 64) };
        for (var i = 0; i < 200; i++)
        {
            var dot = new SceneObject("Dot").AddComponent<SpriteRenderer>();
            dot.Sprite = sprite;
            dot.Color = new Color(Chance.Shared.Value(), Chance.Shared.Value(), Chance.Shared.Value(), 0.8f);
            dot.Transform.Position = new Vector3(Chance.Shared.Range(-3f, 3f), Chance.Shared.Range(-5f, 5f), 0);
        }
    }
}
