using System;

namespace Engine.Tests.Drawing;

public sealed class TextureTests
{
    [Fact]
    public void PicturesSurviveTheirFiles()
    {
        byte[] pixels = [255, 0, 0, 255, 0, 64, 0, 128, 0, 0, 0, 0, 10, 20, 30, 255];
        var texture = new Texture(2, 2, pixels);

        var file = texture.ToPng();
        Assert.Equal(pixels, Texture.Decode(file)!.Read());

        var photo = Texture.Decode(texture.ToJpeg(75))!;
        Assert.Equal((2, 2), (photo.Width, photo.Height));
        Assert.Null(Texture.Decode(file.AsSpan(0, file.Length / 2)));
        Assert.Null(Texture.Decode("<html>"u8));
    }

    [Fact]
    public void ABlurredPictureMixesNeighboursAndGoesOnAtItsEdges()
    {
        // Eight columns, the left half red; each two become one.
        var pixels = new byte[8 * 2 * 4];
        for (var i = 0; i < pixels.Length; i += 4)
            (pixels[i], pixels[i + 3]) = ((byte)(i / 4 % 8 < 4 ? 255 : 0), 255);
        byte[] row = [239, 0, 0, 255, 175, 0, 0, 255, 80, 0, 0, 255, 16, 0, 0, 255];
        Assert.Equal(row, new Texture(8, 2, pixels).Blur(4, 1).Read());
    }
}
