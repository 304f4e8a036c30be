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
}
