using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine;

namespace Bench;

/// <summary>A screen of 200 elements at rest: half pictures with borders, half outlined words. Aim: no allocation.</summary>
[MemoryDiagnoser]
[ShortRunJob]
public class Screens
{
    private World world = null!;

    [GlobalSetup]
    public void Open()
    {
        world = new World();
        new SceneObject("Camera").AddComponent<Camera>();
        var canvas = new SceneObject("Canvas").AddComponent<Canvas>();
        var sprite = new Sprite
        {
            Texture = new Texture(64, 64), Area = new Rect(0, 0, 1, 1), Size = new Vector2(64), Visible = new Rect(0, 0, 64, 64), Border = new Vector4(16),
        };
        var style = new TextStyle { Font = Letters(), Outline = 5 };
        for (var i = 0; i < 100; i++)
        {
            var button = new SceneObject("Button", canvas.Transform);
            button.RectTransform.AnchoredPosition = new Vector2((i % 10 * 100) - 450, (i / 10 * 100) - 450);
            button.AddComponent<Image>().Sprite = sprite;
            button.AddComponent<Button>();
            var label = new SceneObject("Label", button.Transform).AddComponent<Text>();
            label.Style = style;
            label.Value = "Some words";
        }

        world.Step();
    }

    [GlobalCleanup]
    public void Close() => world.Dispose();

    [Benchmark]
    public void Frame() => world.Step();

    private static Font Letters()
    {
        var glyphs = new System.Collections.Generic.Dictionary<int, Glyph>();
        for (int letter = 'A'; letter <= 'z'; letter++)
            glyphs[letter] = new Glyph(0.5f, new Rect(0, 0, 0.5f, 0.7f), new Rect(0, 0, 1, 1));
        return new Font { Texture = new Texture(1, 1), Reach = 0.2f, Ascent = 1, Descent = 0.2f, LineHeight = 1.2f, Glyphs = glyphs };
    }
}
