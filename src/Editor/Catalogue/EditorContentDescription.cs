using System.Numerics;

namespace Match3Editor;

/// <summary>Something that can be put on a board, collected or spawned.</summary>
public class EditorContentDescription : Component
{
    public string layer = "";
    public string code = "";
    public string category = "";
    public Sprite? sprite;

    /// <summary>Drawn over the sprite, for what the game puts together from parts.</summary>
    public List<Sprite> overlays = [];

    /// <summary>Whether the overlays are shown in the middle, at half the size.</summary>
    public bool smallOverlays;

    /// <summary>Tells items apart that look alike: how much a jar holds, when a mirror wakes.</summary>
    public string label = "";

    public bool placeable = true;
    public bool targetClear = true;
    public bool targetCollect = true;
    public bool targetChrActivation;
    public bool spawn = true;

    /// <summary>In tiles; a larger item reaches to the right and down.</summary>
    public Vector2 size = Vector2.One;

    public bool fitImage = true;

    public bool isTarget => targetClear || targetCollect || targetChrActivation;
}

/// <summary>An item of this game, with its codes and names in a level file.</summary>
public sealed class GlimmerholdEditorContentDescription : EditorContentDescription
{
    public int pieceType;
    public int exportCode;
    public int exportCodeWithNet;
    public string targetName = "";
}
