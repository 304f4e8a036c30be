using System.Collections.Generic;
using System.Linq;

namespace Engine.Tests.Screens;

/// <summary>All letters are equally wide, so that tests can count.</summary>
internal static class Fonts
{
    public static Font Of(string letters, float width = 0.5f) => new()
    {
        Texture = new Texture(1, 1),
        Reach = 0.1f,
        Ascent = 0.8f,
        Descent = 0.2f,
        LineHeight = 1,
        Glyphs = letters.Select(letter => (int)letter).Distinct().ToDictionary(
            letter => letter,
            letter => new Glyph(width, letter == ' ' ? default : new Rect(0, 0, width, 0.8f), new Rect(0, 0, 1, 1))),
    };

    public static Font Latin => Of(string.Concat(Enumerable.Range(' ', 95).Select(code => (char)code)) + "…•");
}
