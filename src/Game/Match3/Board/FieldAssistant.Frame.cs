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

    private void DrawFieldBackground()
    {
        FillHoles();
        for (var x = 0; x <= field.width; x++)
        {
            for (var y = 0; y <= field.height; y++)
                DrawFrame(new int2(x, y));
        }
    }

    /// <summary>Seen through a gap between cells, the backdrop would look like a broken tile.</summary>
    private void FillHoles()
    {
        for (var x = 0; x < field.width; x++)
        {
            for (var y = 0; y < field.height; y++)
            {
                var place = new int2(x, y);
                if (Slot.GetSlot(place) == null && (IsBetween(place, int2.right) || IsBetween(place, int2.up)))
                    Instantiate(hole, Slot.folder!.Transform).Transform.LocalPosition = PlaceOf(place);
            }
        }
    }

    private bool IsBetween(int2 place, int2 way)
    {
        var cells = Enumerable.Range(1, Math.Max(field.width, field.height));
        return cells.Any(steps => Slot.GetSlot(place + (way * steps)) != null) && cells.Any(steps => Slot.GetSlot(place - (way * steps)) != null);
    }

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
