using System;
using SkiaSharp;

namespace Studio.Fonts;

/// <summary>One letter of a font: how wide it is set, and its distances. Spaces have none.</summary>
/// <param name="Advance">In texels, like all here.</param>
/// <param name="Box">From the pen's place on the base line, y downwards.</param>
internal sealed record Letter(int Code, float Advance, SKRectI Box, byte[] Field)
{
    public static Letter Of(int code, SKFont font, float reach)
    {
        ushort glyph = font.GetGlyph(code);
        using SKPath? outline = font.GetGlyphPath(glyph);
        return Of(code, font.GetGlyphWidths([glyph])[0], outline, reach);
    }

    public static Letter Of(int code, float advance, SKPath? outline, float reach)
    {
        if (outline == null || outline.IsEmpty)
            return new Letter(code, advance, SKRectI.Empty, []);
        // Some letters are built of parts that overlap, whose inner edges are no outlines.
        using SKPath whole = outline.Simplify() ?? outline;
        SKRect bounds = whole.TightBounds;
        bounds.Inflate(reach, reach);
        SKRectI box = SKRectI.Ceiling(bounds, outwards: true);
        return new Letter(code, advance, box, DistanceField.Measure(whole, box, reach));
    }
}
