using System;
using System.Numerics;

namespace Engine;

/// <summary>What happens to lines that have no room.</summary>
public enum TextOverflow
{
    /// <summary>They reach out of the rectangle.</summary>
    Show,

    Cut,

    /// <summary>The last one that fits ends in "…".</summary>
    Ellipsis,
}

/// <summary>
/// Shows a text in its rectangle. Marks such as <c>&lt;color=#FF0000&gt;</c> … <c>&lt;/color&gt;</c> and
/// <c>&lt;b&gt;</c> change parts of it.
/// </summary>
public sealed partial class Text : Graphic, ILayoutElement
{
    private readonly Letters letters = new();
    private string value = "";
    private string key = "";
    private TextStyle? style;
    private Font? font;
    private float? size;
    private float smallestSize;
    private float? lineSpacing;
    private float? outline;
    private Color? outlineColor;
    private Vector2? shadow;
    private Color? shadowColor;
    private bool wraps = true;
    private bool hasTags = true;
    private TextOverflow overflow;

    private float shownSize;
    private Vector2 shownFor;
    private int linesShown;
    private bool isRead;
    private bool isBroken;
    private bool isShortened;

    /// <summary>What it shows. A text of its own replaces what <see cref="Key"/> stands for.</summary>
    [ContentName("text")]
    public string Value
    {
        get => value;
        set
        {
            key = "";
            Show(value ?? "");
        }
    }

    /// <summary>Looked up in <see cref="Texts"/> whenever the language changes.</summary>
    [TextKey]
    public string Key
    {
        get => key;
        set
        {
            key = value;
            LookUp();
        }
    }

    /// <summary>Gives font, size, colour, outline and shadow, as far as the text has none of its own.</summary>
    public TextStyle? Style
    {
        get => style;
        set
        {
            style = value;
            Reread();
        }
    }

    public Font? Font
    {
        get => font != null ? font : Look.Font;
        set
        {
            font = value;
            Reread();
        }
    }

    public float Size
    {
        get => size ?? Look.Size;
        set => Change(ref size, value);
    }

    /// <summary>Above zero, a text that has no room gets smaller, down to this size.</summary>
    public float SmallestSize
    {
        get => smallestSize;
        set => Change(ref smallestSize, value);
    }

    /// <summary>A part of the font's own.</summary>
    public float LineSpacing
    {
        get => lineSpacing ?? Look.LineSpacing;
        set => Change(ref lineSpacing, value);
    }

    /// <summary>Lines end where the rectangle does.</summary>
    public bool Wraps
    {
        get => wraps;
        set => Change(ref wraps, value);
    }

    public TextOverflow Overflow
    {
        get => overflow;
        set => Change(ref overflow, value);
    }

    /// <summary>Off, marks are shown as they are written.</summary>
    public bool HasTags
    {
        get => hasTags;
        set
        {
            hasTags = value;
            Reread();
        }
    }

    public Alignment Align { get; set; }

    /// <summary>In units of the canvas.</summary>
    public float Outline
    {
        get => outline ?? Look.Outline;
        set => outline = value;
    }

    public Color OutlineColor
    {
        get => outlineColor ?? Look.OutlineColor;
        set => outlineColor = value;
    }

    /// <summary>How far the shadow falls.</summary>
    public Vector2 Shadow
    {
        get => shadow ?? Look.Shadow;
        set => shadow = value;
    }

    public Color ShadowColor
    {
        get => shadowColor ?? Look.ShadowColor;
        set => shadowColor = value;
    }

    /// <summary>The size of the letters as they are now.</summary>
    public float ShownSize
    {
        get
        {
            Arrange();
            return shownSize;
        }
    }

    /// <summary>How large the shown text is; it may be larger than the rectangle.</summary>
    public Vector2 ShownExtent
    {
        get
        {
            Arrange();
            return new Vector2(letters.Width * shownSize, linesShown * LineHeight);
        }
    }

    private protected override Color UsualColor => Look.Color;

    private TextStyle Look => style == null ? TextStyle.Plain : style;

    private float LineHeight => (Font is Font drawn ? drawn.LineHeight : 1) * LineSpacing * shownSize;

    /// <summary>How many characters of a text fit into the rectangle, for those who show it in pieces.</summary>
    public int CountFitting(string text)
    {
        if (Font is not Font font)
            return text.Length;
        var measured = new Letters();
        measured.Read(text, font, hasTags);
        var room = RectTransform.Rect;
        measured.Break(wraps ? room.Width / Size : float.MaxValue);
        var fitting = (int)((room.Height / (Size * font.LineHeight * LineSpacing)) + 0.01f);
        return fitting >= measured.Lines.Count ? text.Length : measured.All[measured.Lines[fitting].First].Source;
    }

    LayoutWish ILayoutElement.Wish(Axis axis)
    {
        Read();
        if (Font is not Font font)
            return LayoutWish.None;
        letters.Break(axis == Axis.Horizontal || !wraps ? float.MaxValue : RectTransform.Rect.Width / Size);
        isBroken = false;
        return axis == Axis.Horizontal
            ? new LayoutWish(0, MathF.Ceiling(letters.Width * Size))
            : Exactly(MathF.Ceiling(letters.Lines.Count * font.LineHeight * LineSpacing * Size));

        // Words can be broken, lines cannot be squeezed.
        static LayoutWish Exactly(float height) => new(height, height);
    }

    protected internal override void OnEnabled()
    {
        Texts.Changed += Refresh;
        if (key.Length > 0)
            LookUp();
    }

    protected internal override void OnDisabled() => Texts.Changed -= Refresh;

    /// <summary>The language, or a fallback font for it, may be another one now.</summary>
    private void Refresh()
    {
        LookUp();
        Reread();
    }

    private void LookUp()
    {
        if (key.Length > 0 && World.IsRunning)
            Show(Texts.Show(key));
    }

    private void Show(string text)
    {
        if (value == text)
            return;
        value = text;
        Reread();
    }

    private void Reread()
    {
        isRead = false;
        NoteChange();
    }

    private void Change<T>(ref T member, T wanted)
    {
        member = wanted;
        NoteChange();
    }

    private void NoteChange()
    {
        isBroken = false;
        if (!ReferenceEquals(SceneObject, null) && SceneObject.ActiveInHierarchy)
            World.Current.Layout.NoteResized(RectTransform);
    }

    private void Read()
    {
        // An ellipsis took the place of letters that may have room now.
        if (isRead && !isShortened)
            return;
        isRead = true;
        isShortened = false;
        isBroken = false;
        if (Font is Font font)
            letters.Read(value, font, hasTags);
    }

    /// <summary>Breaks the text into lines for the rectangle as it is now.</summary>
    private void Arrange()
    {
        var room = RectTransform.Rect.Size;
        if (Font is not Font font || (isRead && isBroken && room == shownFor))
            return;
        Read();
        isBroken = true;
        shownFor = room;
        shownSize = Size;
        if (!Fits(room) && smallestSize > 0 && smallestSize < Size)
            shownSize = Shrink(room);

        linesShown = letters.Lines.Count;
        var fitting = Math.Max(1, (int)((room.Y / LineHeight) + 0.01f));
        var isTooWide = letters.Width * shownSize > room.X + 0.01f;
        if (overflow == TextOverflow.Show || (linesShown <= fitting && !isTooWide))
            return;
        linesShown = Math.Min(linesShown, fitting);
        if (overflow == TextOverflow.Ellipsis)
        {
            letters.Shorten(linesShown - 1, room.X / shownSize, font);
            isShortened = true;
        }
    }

    /// <summary>The largest whole size that has room.</summary>
    private float Shrink(Vector2 room)
    {
        var (low, high) = ((int)MathF.Ceiling(smallestSize), (int)MathF.Floor(Size));
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            shownSize = middle;
            if (Fits(room))
                low = middle;
            else
                high = middle - 1;
        }

        shownSize = low;
        Fits(room);
        return low;
    }

    private bool Fits(Vector2 room)
    {
        letters.Break(wraps ? room.X / shownSize : float.MaxValue);
        return letters.Width * shownSize <= room.X + 0.01f && letters.Lines.Count * LineHeight <= room.Y + 0.01f;
    }
}
