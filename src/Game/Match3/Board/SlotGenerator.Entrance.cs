namespace Game;

/// <summary>New pieces begin above the board, where nobody should see them yet: they fade in as they reach their cell.</summary>
public partial class SlotGenerator
{
    private IEnumerator<Wait> FadeIn(Chip chip)
    {
        var pictures = chip.GetComponentsInChildren<SpriteRenderer>();
        for (var distance = SpawnHeight; distance > 0; distance = chip.Transform.Position.Y - Transform.Position.Y)
        {
            Show(1 - (distance / SpawnHeight));
            yield return Wait.Frame;
        }

        Show(1);

        void Show(float share)
        {
            foreach (var picture in pictures)
                picture.Color = picture.Color.WithAlpha(Math.Clamp(share, 0, 1));
        }
    }
}
