using Tessary.Utils;

namespace Game;

/// <summary>
/// The frame around the cells, whatever shape they have. It is put together on the points where four cells can meet: the
/// picture of a point is named by which of them are there.
/// </summary>
public partial class FieldAssistant
{
    private const string Nothing = "0000";
    private const string Inside = "1111";

    /// <summary>Shows one picture of the frame.</summary>
    [Required]
    [Content]
    private SceneObject framePiece;

    /// <summary>Night where the board has no cell.</summary>
    [Required]
    [Content]
    private SceneObject hole;

    /// <summary>Night that ends at its upper edge.</summary>
    [Required]
    [Content]
    private SceneObject holeEnd;

    private void DrawFieldBackground()
    {
        FillHoles();
        for (var x = 0; x <= field.width; x++)
        {
            for (var y = 0; y <= field.height; y++)
                DrawFrame(new int2(x, y));
        }
    }

    /// <summary>Seen between cells, the backdrop would look like a broken tile. Only where a bay opens does it come through.</summary>
    private void FillHoles()
    {
        int2[] ways = [int2.up, int2.left, int2.down, int2.right];
        var holes = Enumerable.Range(0, field.width).SelectMany(x => Enumerable.Range(0, field.height).Select(y => new int2(x, y)))
            .Where(IsHole).ToHashSet();

        // Night ends softly at one edge. What is open to more sides lies beside the board, and opens the next place.
        while (holes.Where(place => ways.Count(way => IsOpen(place + way)) > 1).ToList() is { Count: > 0 } outside)
            holes.ExceptWith(outside);
        foreach (var place in holes)
        {
            var open = Array.FindIndex(ways, way => IsOpen(place + way));
            var night = Instantiate(open < 0 ? hole : holeEnd, Slot.folder!.Transform).Transform;
            night.LocalPosition = PlaceOf(place);
            night.LocalAngle = open * 90;
        }

        bool IsOpen(int2 place) => Slot.GetSlot(place) == null && !holes.Contains(place);
    }

    /// <summary>There are cells at two opposite sides of it.</summary>
    private static bool IsHole(int2 place) =>
        Slot.GetSlot(place) == null
        && ((HasCells(place, int2.left) && HasCells(place, int2.right)) || (HasCells(place, int2.up) && HasCells(place, int2.down)));

    private static bool HasCells(int2 place, int2 way) =>
        Enumerable.Range(1, LevelProfile.maxSize).Any(steps => Slot.GetSlot(place + (way * steps)) != null);

    /// <param name="point">The lower left corner of the cell of the same coordinates.</param>
    private void DrawFrame(int2 point)
    {
        var corners = Mark(point + int2.left) + Mark(point) + Mark(point + Side.BottomLeft) + Mark(point + int2.down);
        if (corners is Nothing or Inside)
            return;
        var half = ProjectParameters.main.slot_offset / 2;
        var piece = Instantiate(framePiece, Slot.folder!.Transform);
        piece.Transform.LocalPosition = PlaceOf(point) - new System.Numerics.Vector3(half, half, 0);
        piece.GetComponent<SpriteRenderer>()!.Sprite = Assets.Load<Sprite>("board/frame/" + corners);

        static string Mark(int2 coord) => Slot.GetSlot(coord) == null ? "0" : "1";
    }
}
