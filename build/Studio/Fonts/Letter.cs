using System;
using SkiaSharp;

namespace Studio.Fonts;

/// <summary>One letter of a font: how wide it is set, and its distances. Spaces have none.</summary>
/// <param name="Size">How many texels make the font size. All else here is in texels.</param>
/// <param name="Box">From the pen's place on the base line, y downwards.</param>
internal sealed record Letter(int Code, float Size, float Advance, SKRectI Box, byte[] Field)
{
    /// <summary>An outline of an eighth of the font size, and room for its soft edge.</summary>
    public const float Reach = 0.16f;

    public static Letter Of(int code, SKFont font)
    {
        ushort glyph = font.GetGlyph(code);
        using SKPath? outline = font.GetGlyphPath(glyph);
        return Of(code, font.Size, font.GetGlyphWidths([glyph])[0], outline);
    }

    public static Letter Of(int code, float size, float advance, SKPath? outline)
    {
        float reach = Reach * size;
        if (outline == null || outline.IsEmpty)
            return new Letter(code, size, advance, SKRectI.Empty, []);
        // Some letters are built of parts that overlap, whose inner edges are no outlines.
        using SKPath whole = outline.Simplify() ?? outline;
        SKRect bounds = whole.TightBounds;
        bounds.Inflate(reach, reach);
        SKRectI box = SKRectI.Ceiling(bounds, outwards: true);
        return new Letter(code, size, advance, box, DistanceField.Measure(whole, box, reach));
    }
}
