using System;
using System.Numerics;
using System.Runtime.InteropServices;
using Engine;
using Raylib_cs;

namespace Desktop.Graphics;

/// <summary>
/// Draws with buffers of its own, so that a whole camera's picture takes few calls. Between two cameras nothing is left
/// switched on that the next one would trip over.
/// </summary>
internal sealed unsafe class GraphicsDevice : IGraphics, IDisposable
{
    private static readonly Color Night = new(0.055f, 0.165f, 0.23f, 1);
    private static readonly Color Dim = new(0.5f, 0.55f, 0.6f, 1);

    // Refilling a buffer that the card still reads would make both wait, so passes take turns with these.
    private readonly VertexStream[] streams = [new(), new(), new(), new(), new(), new(), new(), new()];

    private readonly ShaderProgram plain;
    private readonly ShaderProgram broken;
    private readonly Texture white = new(1, 1, [255, 255, 255, 255]);
    private readonly Texture black = new(1, 1, [0, 0, 0, 255]);
    private readonly Painter frame = new();
    private RenderTexture? picture;
    private int nextStream;

    public GraphicsDevice()
    {
        plain = ShaderProgram.Compile("", "")!;
        broken = ShaderProgram.Compile("", "void main() { float odd = mod(floor(gl_FragCoord.x / 8.0) + floor(gl_FragCoord.y / 8.0), 2.0); result = vec4(odd, 0.0, odd, 1.0); }")!;
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
    }

    /// <summary>Starts a black screen for the cameras of the next frame.</summary>
    public void Begin(ScreenState screen)
    {
        DeviceTexture.FreeAbandoned();
        ChoosePicture(screen);
        Clear(0, new Rect(0, 0, screen.WindowWidth, screen.WindowHeight), Night);
        FillBars(screen);
        if (picture != null)
            Clear(CopyOf(picture).Framebuffer, new Rect(0, 0, picture.Width, picture.Height), Color.Black);
    }

    /// <summary>Brings a picture with its own size into the window.</summary>
    public void End(ScreenState screen)
    {
        if (picture == null)
            return;
        frame.Clear();
        frame.Quad(null, picture, new Quad(new Rect(0, 0, screen.Width, screen.Height), new Rect(0, 0, 1, 1), Matrix4x4.Identity, uint.MaxValue));
        DrawOver(screen, frame);
    }

    /// <summary>
    /// In a window of another shape, the screen lies on its surroundings and throws its shadow there. They are dim and stand
    /// still: what moves or brightens beside the board draws the eye away from it.
    /// </summary>
    private void FillBars(ScreenState screen)
    {
        var shown = screen.Shown;
        var window = new Rect(0, 0, screen.WindowWidth, screen.WindowHeight);
        if (shown.Size == window.Size)
            return;
        frame.Clear();
        if (screen.Surroundings is Texture picture)
        {
            // As large as covers the window, from its middle.
            var scale = Math.Max(window.Width / picture.Width, window.Height / picture.Height);
            var part = window.Size / (scale * new Vector2(picture.Width, picture.Height));
            frame.Quad(null, picture, new Quad(window, new Rect((1 - part.X) / 2, (1 - part.Y) / 2, part.X, part.Y), Matrix4x4.Identity, Dim.Packed()));
        }

        if (shown.Width < window.Width)
        {
            Shade(new Vector2(shown.X, shown.Center.Y), -Vector2.UnitX, shown.Height);
            Shade(new Vector2(shown.Right, shown.Center.Y), Vector2.UnitX, shown.Height);
        }
        else
        {
            Shade(new Vector2(shown.Center.X, shown.Y), -Vector2.UnitY, shown.Width);
            Shade(new Vector2(shown.Center.X, shown.Top), Vector2.UnitY, shown.Width);
        }

        var view = Matrix4x4.CreateScale(2 / window.Width, 2 / window.Height, 0);
        view.Translation = new Vector3(-1, -1, 0);
        Draw(0, window, view, frame);
        Clear(0, shown, Color.Black);
    }

    /// <summary>Away from one side of the screen, the shadow grows fainter ever more slowly.</summary>
    private void Shade(Vector2 side, Vector2 away, float length)
    {
        const int steps = 6;
        Span<RibbonPoint> points = stackalloc RibbonPoint[steps + 1];
        for (var step = 0; step <= steps; step++)
        {
            var far = (float)step / steps;
            var alpha = 0.5f * (1 - far) * (1 - far);
            points[step] = new RibbonPoint(new Vector3(side + (away * far * length * 0.04f), 0), length, Color.Black.WithAlpha(alpha).Packed(), 0);
        }

        frame.Ribbon(null, null, points);
    }

    /// <summary>Draws on top of the finished screen, in its units.</summary>
    public void DrawOver(ScreenState screen, Painter painter)
    {
        var view = Matrix4x4.CreateScale(2f / screen.Width, 2f / screen.Height, 0);
        view.Translation = new Vector3(-1, -1, 0);
        Draw(0, screen.Shown, view, painter);
    }

    public void Draw(in CameraPass pass, Painter painter)
    {
        var target = pass.Target == null ? picture : pass.Target;
        uint framebuffer = 0;
        var whole = World.Current.Screen.Shown;
        var view = pass.View;
        var part = pass.Viewport;
        if (!ReferenceEquals(target, null))
        {
            // Textures have their first row at the top, unlike the window.
            framebuffer = CopyOf(target).Framebuffer;
            whole = new Rect(0, 0, target.Width, target.Height);
            part.Y = 1 - part.Top;
            view *= Matrix4x4.CreateScale(1, -1, 1);
        }

        var area = Rect.Between(Round(whole.Min + (part.Min * whole.Size)), Round(whole.Min + (part.Max * whole.Size)));
        if (area.Width < 1 || area.Height < 1)
            return;
        if (pass.Background is { } background)
            Clear(framebuffer, area, background);
        Draw(framebuffer, area, view, painter);
    }

    public void Read(Texture texture, Span<byte> pixels)
    {
        var copy = Rlgl.ReadTexturePixels(CopyOf(texture).Id, texture.Width, texture.Height, DeviceTexture.FormOf(texture));
        new ReadOnlySpan<byte>(copy, texture.Width * texture.Height * texture.BytesPerPixel).CopyTo(pixels);
        Raylib.MemFree(copy);
    }

    /// <summary>What the window shows now, with its bars.</summary>
    public Texture ReadWindow(ScreenState screen)
    {
        var (width, height) = (screen.WindowWidth, screen.WindowHeight);
        Rlgl.DisableFramebuffer();
        var copy = Rlgl.ReadScreenPixels(width, height);
        var texture = new Texture(width, height, new ReadOnlySpan<byte>(copy, width * height * 4).ToArray());
        Raylib.MemFree(copy);
        return texture;
    }

    public void Free(Texture texture)
    {
        if (texture.DeviceData is DeviceTexture copy)
            copy.Free();
        texture.DeviceData = null;
    }

    public void Dispose()
    {
        foreach (var stream in streams)
            stream.Free();

        // The window library believes that the next window's card stands as this one does.
        Rlgl.SetBlendMode(BlendMode.Alpha);
    }

    private static Vector2 Round(Vector2 point) => new(MathF.Round(point.X), MathF.Round(point.Y));

    private static DeviceTexture CopyOf(Texture texture)
    {
        if (texture.DeviceData is not DeviceTexture copy)
            texture.DeviceData = copy = new DeviceTexture(texture);
        copy.Update(texture);
        return copy;
    }

    private static void Bind(uint framebuffer)
    {
        if (framebuffer == 0)
            Rlgl.DisableFramebuffer();
        else
            Rlgl.EnableFramebuffer(framebuffer);
    }

    private static void Clear(uint framebuffer, Rect area, Color color)
    {
        Bind(framebuffer);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor((int)area.X, (int)area.Y, (int)area.Width, (int)area.Height);
        var packed = color.Packed();
        Rlgl.ClearColor((byte)packed, (byte)(packed >> 8), (byte)(packed >> 16), (byte)(packed >> 24));
        Rlgl.ClearScreenBuffers();
        Rlgl.DisableScissorTest();
    }

    /// <summary>
    /// The screen is drawn with the window's own pixels, but never with more than it has units. It goes straight to the
    /// window unless it is smaller than that.
    /// </summary>
    private void ChoosePicture(ScreenState screen)
    {
        var shown = screen.Shown;
        var widest = screen.FollowsWindow ? screen.Width : Math.Min(screen.Width, screen.WidestPicture);
        var isLarger = shown.Width > widest + 1;
        var (width, height) = isLarger ? (widest, widest * screen.Height / screen.Width) : ((int)shown.Width, (int)shown.Height);
        if (picture != null && (!isLarger || picture.Width != width || picture.Height != height))
        {
            Free(picture);
            picture = null;
        }

        if (isLarger && picture == null)
            picture = new RenderTexture(width, height);
    }

    private void Draw(uint framebuffer, Rect area, in Matrix4x4 view, Painter painter)
    {
        if (painter.Commands.IsEmpty)
            return;
        Bind(framebuffer);
        Rlgl.Viewport((int)area.X, (int)area.Y, (int)area.Width, (int)area.Height);
        var stream = streams[nextStream];
        nextStream = (nextStream + 1) % streams.Length;
        stream.Fill(painter.Vertices, painter.Indices);

        ShaderProgram? program = null;
        Material? material = null;
        Texture? texture = null;
        Rect? clip = null;
        var isFirst = true;
        foreach (ref readonly var command in painter.Commands)
        {
            if (isFirst || !ReferenceEquals(command.Material, material))
            {
                material = command.Material;
                program = Use(material, program, stream, view);
                isFirst = true;
            }

            if (isFirst || !ReferenceEquals(command.Texture, texture))
            {
                texture = command.Texture;
                Rlgl.ActiveTextureSlot(0);
                Rlgl.EnableTexture(CopyOf(Shown(material, texture)).Id);
            }

            program!.SetStencil(command.Stencil, CopyOf);
            if (command.Lit != null)
                program.SetLight(command.Lit, black, CopyOf);
            isFirst = false;
            if (command.Clip != clip)
            {
                clip = command.Clip;
                Clip(clip, area, view);
            }

            stream.Draw(command);
        }

        if (clip != null)
            Rlgl.DisableScissorTest();
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
    }

    private static void Clip(Rect? clip, Rect area, in Matrix4x4 view)
    {
        if (clip is not { } world)
        {
            Rlgl.DisableScissorTest();
            return;
        }

        var one = Vector2.Transform(world.Min, view);
        var other = Vector2.Transform(world.Max, view);
        var min = Round(area.Min + ((Vector2.Min(one, other) + Vector2.One) / 2 * area.Size));
        var max = Round(area.Min + ((Vector2.Max(one, other) + Vector2.One) / 2 * area.Size));
        var seen = Rect.Between(min, max).Intersect(area);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor((int)seen.X, (int)seen.Y, (int)seen.Width, (int)seen.Height);
    }

    private ShaderProgram Use(Material? material, ShaderProgram? current, VertexStream stream, in Matrix4x4 view)
    {
        var program = plain;
        var blend = Blend.Normal;
        if (material != null)
        {
            blend = material.Blend;
            if (material.Shader != null)
                program = ProgramOf(material.Shader);
        }

        switch (blend)
        {
            case Blend.Normal:
                Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
                break;
            case Blend.Multiply:
                Rlgl.SetBlendMode(BlendMode.Multiplied);
                break;
            case Blend.Opaque:
                Rlgl.SetBlendFactors(1, 0, 0x8006);
                Rlgl.SetBlendMode(BlendMode.Custom);
                break;
        }

        // A new blend mode makes the window library flush its own triangles and leave with its arrays and shader.
        stream.Bind();
        Rlgl.EnableShader(program.Id);
        if (!ReferenceEquals(program, current))
            program.SetView(view);
        if (material != null)
            program.Take(material, CopyOf);
        return program;
    }

    private Texture Shown(Material? material, Texture? texture)
    {
        var own = material == null ? null : material.GetTexture(ShaderProgram.MainTexture);
        if (own != null)
            return own;
        return texture == null ? white : texture;
    }

    private ShaderProgram ProgramOf(Shader shader)
    {
        if (shader.DeviceData is ShaderProgram known)
            return known;
        var program = ShaderProgram.Compile(shader.Vertex, shader.Fragment);
        if (program == null)
            EngineLog.Error($"Shader {(shader.Path == "" ? shader.Name : shader.Path)} does not compile; what uses it shows a checkered pattern.", shader);
        shader.DeviceData = program ?? broken;
        return (ShaderProgram)shader.DeviceData;
    }
}
