using SkiaSharp;

namespace Studio.Art;

internal static class Png
{
    private const int Effort = 4;

    /// <summary>Writes pixels as they are. The one filter for all rows packs well enough and is undone at memory speed.</summary>
    public static unsafe byte[] Write(int width, int height, byte[] pixels, SKColorType form)
    {
        fixed (byte* start = pixels)
        {
            SKImageInfo info = new(width, height, form, form == SKColorType.Gray8 ? SKAlphaType.Opaque : SKAlphaType.Unpremul);
            using SKPixmap map = new(info, (nint)start, info.RowBytes);
            using SKData png = map.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Up, Effort))!;
            return png.ToArray();
        }
    }
}
