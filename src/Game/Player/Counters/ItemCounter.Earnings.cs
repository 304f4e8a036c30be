using System.Numerics;

namespace Game;

/// <summary>What the player earns flies to where it is counted, and the counter waits for it.</summary>
public sealed partial class ItemCounter
{
    private const int MostPictures = 5;
    private const float SecondsToFly = 0.4f;
    private const float SecondsBetween = 0.05f;

    /// <summary>How far the ways of two pictures lie apart in the middle, as a part of their length.</summary>
    private const float Spread = 0.12f;

    /// <summary>Nothing of these has landed yet.</summary>
    private static readonly HashSet<ItemType> onTheirWay = [];

    /// <summary>The player has it, and has yet to see it come.</summary>
    private static int goldToCome;

    /// <summary>The counter's own picture, which jumps when something lands on it. Nothing flies to a counter without one.</summary>
    [Content]
    private ClipPlayer? landing;

    /// <summary>Sends copies of a picture to the counter that came onto the screen last, if there is one. Call it before the number changes.</summary>
    public static void Receive(ItemType type, Image picture, int amount)
    {
        if (LastOf(type) is not ItemCounter counter)
            return;

        // Above all pages, also when the counter lies below them, and on when the one with the counter closes: the bar below it counts
        // the same in the same place.
        var sheet = new Component[] { picture, counter }.Select(static part => part.GetComponentInParent<Canvas>()!.Root).MaxBy(static canvas => canvas.SortingOrder)!;
        for (var i = 0; i < Math.Clamp(amount, 1, MostPictures); i++)
        {
            var flyer = Instantiate(picture, sheet.Transform);
            flyer.StartRoutine(counter.Guide(flyer, picture.Transform.Position, i));
        }
    }

    /// <summary>Keeps gold that the player has just got out of all counters for as long as he is being shown it.</summary>
    public static IEnumerator<Wait> HoldBack(int gold, Func<bool> isBeingShown)
    {
        goldToCome += gold;
        try
        {
            RefreshGold();
            while (isBeingShown())
                yield return Wait.Frame;
        }
        finally
        {
            goldToCome -= gold;
        }

        RefreshGold();
    }

    private static ItemCounter? LastOf(ItemType type) => inUse.GetValueOrDefault(type)?.FindLast(static each => each.landing != null);

    private IEnumerator<Wait> Guide(Image flyer, Vector3 start, int index)
    {
        var goal = landing!.GetComponent<RectTransform>()!;
        var end = goal.Position;
        try
        {
            onTheirWay.Add(itemType);
            flyer.TakesPointer = false;
            flyer.RectTransform.Anchors = Anchors.Center;
            flyer.RectTransform.SizeDelta = goal.Rect.Size;
            flyer.Transform.Position = start;
            var way = end - start;
            var aside = new Vector3(way.Y, -way.X, 0) * Spread * (index + 1);
            yield return Wait.Seconds(index * SecondsBetween);
            yield return Wait.For(flyer.SceneObject.WeightedFlyTowards(start + (way / 2) + aside, end, SecondsToFly));
            if (LastOf(itemType) is ItemCounter here)
                here.landing!.Play("bump");
        }
        finally
        {
            onTheirWay.Remove(itemType);
            Destroy(flyer.SceneObject);
        }
    }
}
