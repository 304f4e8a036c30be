using System.Collections.Generic;

namespace Engine;

/// <summary>The sides of pictures that wide windows have shown a moment ago. What is out of sight for longer leaves the memory.</summary>
internal sealed class ShownSides
{
    private readonly List<SpriteSides> sides = [];

    public void Add(SpriteSides shown) => sides.Add(shown);

    /// <summary>A place fills the window, so nothing can be seen behind it.</summary>
    public bool FillWindow =>
        sides.Exists(static shown => shown.IsInFrame && shown.ReachesEdges) && sides.TrueForAll(static shown => shown.IsWhole || !shown.IsInFrame);

    public void Run() => sides.RemoveAll(static shown =>
    {
        if (!shown.IsForgotten)
            return false;
        shown.Forget();
        return true;
    });
}
