using System.Numerics;
using Desktop.Graphics;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>Takes the place of the system's arrow while a tool wants its own picture at the pointer. The sprite's pivot is its tip.</summary>
internal sealed class CursorPicture
{
    private readonly Painter painter = new();
    private Sprite? sprite;

    public string Path
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            sprite = value == "" ? null : Assets.Load<Sprite>(value);
            if (sprite == null)
                Raylib.ShowCursor();
            else
                Raylib.HideCursor();
        }
    } = "";

    public void Draw(GraphicsDevice graphics, World world)
    {
        if (sprite == null)
            return;
        var corner = world.Input.Pointer - (sprite.Pivot * sprite.Size);
        painter.Clear();
        painter.Sprite(null, sprite, Rect.Between(corner, corner + sprite.Size), Matrix4x4.Identity, uint.MaxValue);
        graphics.DrawOver(world.Screen, painter);
    }
}
