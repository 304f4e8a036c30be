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
public partial class Text : Graphic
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

    /// <summary>May change what <see cref="Key"/> stands for, each time before it is shown.</summary>
    [Runtime]
    public Func<string, string>? Localizing { get; set; }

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

    private protected override Color UsualColor => Look.Color;

    private TextStyle Look => style == null ? TextStyle.Plain : style;

    protected internal override void OnEnabled()
    {
        World.Current.Assets.Texts.Shown.Add(this);
        if (key.Length > 0)
            LookUp();
    }

    protected internal override void OnDisabled() => World.Current.Assets.Texts.Shown.Remove(this);

    /// <summary>The language, or a fallback font for it, may be another one now.</summary>
    internal void Refresh()
    {
        LookUp();
        Reread();
    }

    private void LookUp()
    {
        if (key.Length > 0 && World.IsRunning)
            Show(Localizing == null ? Texts.Show(key) : Localizing(Texts.Show(key)));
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
}
