using System;
using System.Collections.Generic;

namespace Engine;

/// <summary>Reads a font from a pack: a list of measures, and a picture of distances beside it.</summary>
public static class FontFile
{
    /// <returns>None when the pack has no such font.</returns>
    /// <exception cref="ContentException">The pack is damaged.</exception>
    public static Font? Read(Pack pack, string path)
    {
        var list = $"fonts/{path}";
        if (!pack.Contains(list))
            return null;
        try
        {
            return Read(pack, list, pack.ReadText(list));
        }
        catch (FormatException fault)
        {
            throw new ContentException(pack.Name, $"\"{list}\": {fault.Message}", fault);
        }
    }

    private static Font Read(Pack pack, string list, string text)
    {
        var lines = text.AsSpan().EnumerateLines();
        lines.MoveNext();
        var head = new WordReader(lines.Current);
        var (width, height) = (head.Whole(), head.Whole());
        var (reach, ascent, descent, lineHeight) = (head.Number(), head.Number(), head.Number(), head.Number());

        var letters = new Dictionary<int, Glyph>();
        var lefts = new List<int[]>();
        var rights = new List<int[]>();
        var kerning = new Dictionary<(int, int), float>();
        foreach (var line in lines)
        {
            if (line.IsEmpty)
                continue;
            var words = new WordReader(line);
            switch (words.Word())
            {
                case "letter":
                    var code = words.Whole();
                    var (advance, box, area) = (words.Number(), words.Rect(), words.Rect());
                    letters[code] = new Glyph(advance, box, new Rect(area.X / width, area.Y / height, area.Width / width, area.Height / height));
                    break;
                case "left":
                    lefts.Add(Codes(words));
                    break;
                case "right":
                    rights.Add(Codes(words));
                    break;
                case "pair":
                    var (left, right, move) = (lefts[words.Whole(lefts.Count)], rights[words.Whole(rights.Count)], words.Number());
                    foreach (var first in left)
                        foreach (var second in right)
                            kerning[(first, second)] = move;
                    break;
            }
        }

        return new Font
        {
            Texture = PackedPicture.Open(pack, list + ".png", width, height, 1),
            Reach = reach,
            Ascent = ascent,
            Descent = descent,
            LineHeight = lineHeight,
            Glyphs = letters,
            Kerning = kerning,
        };
    }

    private static int[] Codes(WordReader words)
    {
        var codes = new List<int>();
        while (words.HasMore)
            codes.Add(words.Whole());
        return [.. codes];
    }
}
