using static Game.SkinnableSaleAssistant;

namespace Game;

/// <summary>Is due at the first frame, and then once in a second of real time.</summary>
public sealed class EverySecond
{
    private float left;

    /// <summary>To be asked once a frame.</summary>
    public bool IsDue()
    {
        if ((left -= Time.UnscaledDelta) > 0)
            return false;
        left = 1;
        return true;
    }
}

/// <summary>The time that a sale has left, as all its screens show it.</summary>
public static class SaleCountdown
{
    /// <param name="container">Is hidden for a sale without an end.</param>
    /// <returns>Whether the time is up.</returns>
    public static bool Show(ISkinnableSale? sale, Text label, SceneObject? container = null)
    {
        var hasEnd = sale != null && sale.SaleEndTime != DateTime.MinValue && sale.SaleEndTime != DateTime.MaxValue;
        (container == null ? label.SceneObject : container).Active = hasEnd;
        if (!hasEnd)
            return false;
        var left = sale!.SaleEndTime - WallClock.Now;
        var isOver = left.TotalSeconds < 1;
        label.Value = (isOver ? TimeSpan.Zero : left).ToSummaryString();
        return isOver;
    }
}
