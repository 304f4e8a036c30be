using System.Globalization;
using System.IO;
using System.IO.Compression;
using System.Linq;
using Engine;
using SkiaSharp;

namespace Studio.Art;

/// <summary>A drawing as it goes into an atlas: cut down to what can be seen, with a rim around it.</summary>
/// <param name="File">Holds the pixels; other pixels lie in another file.</param>
/// <param name="Standalone">The wrap mode of a picture that stays outside the atlases whole; otherwise empty.</param>
/// <param name="Facts">What the game has to know besides the place on the page, as the sheet has it.</param>
/// <param name="Width">Of the part without its rim.</param>
internal sealed record Cell(string File, string Standalone, string Facts, int Width, int Height)
{
    /// <summary>Wide enough for textures drawn at a quarter of their size.</summary>
    private const int AtlasRim = 4;

    /// <summary>Where the pixels begin in the file.</summary>
    private const int Head = 512;

    public int Rim => Standalone == "" ? AtlasRim : 0;

    public static Cell Of(Source source, Cache cache)
    {
        Entry made = cache.Keep("", () => Make(source), "cell", source.Key);
        using BinaryReader reader = new(System.IO.File.OpenRead(made.File));
        return new Cell(made.File, reader.ReadString(), reader.ReadString(), reader.ReadInt32(), reader.ReadInt32());
    }

    /// <summary>The pixels, with the rim around them.</summary>
    public Picture Load()
    {
        Picture picture = new(Width + 2 * Rim, Height + 2 * Rim);
        using FileStream file = System.IO.File.OpenRead(File);
        file.Position = Head;
        using DeflateStream pixels = new(file, CompressionMode.Decompress);
        pixels.ReadExactly(picture.Pixels);
        return picture;
    }

    private static byte[] Make(Source source)
    {
        Drawing drawing = new(source);
        Picture picture = drawing.Render();
        SKRectI part = picture.VisiblePart();
        if (part.IsEmpty && SpriteSides.IsPiece(source.Title))
            part = new(0, 0, 1, 1);
        if (part.IsEmpty)
            throw drawing.Empty();
        drawing.CheckEdges();

        // The edges of a stretched or wrapped picture stand for more than themselves.
        if (drawing.Standalone != null || drawing.Border.Any(side => side > 0))
            part = new(0, 0, picture.Width, picture.Height);
        int rim = drawing.Standalone == null ? AtlasRim : 0;
        Picture cell = new(part.Width + 2 * rim, part.Height + 2 * rim);
        cell.Paste(picture, part, rim, rim, rim);

        using MemoryStream file = new();
        using BinaryWriter writer = new(file);
        writer.Write(drawing.Standalone ?? "");
        float scale = drawing.Scale;
        float[] facts =
        [
            part.Left / scale, drawing.Height - part.Bottom / scale, part.Width / scale, part.Height / scale,
            drawing.Width, drawing.Height, .. drawing.Pivot, .. drawing.Border,
        ];
        writer.Write(string.Join(' ', facts.Select(fact => fact.ToString(CultureInfo.InvariantCulture))));
        writer.Write(part.Width);
        writer.Write(part.Height);
        file.SetLength(Head);
        file.Position = Head;
        using (DeflateStream pixels = new(file, CompressionLevel.Fastest))
            pixels.Write(cell.Pixels);
        return file.ToArray();
    }
}
