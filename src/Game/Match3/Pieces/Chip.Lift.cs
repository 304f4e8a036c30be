using System.Numerics;

namespace Game;

/// <summary>How a piece answers the hand: it grows a little while it is held, and settles when it is let go.</summary>
public partial class Chip
{
    private const float LiftedSize = 1.15f;
    private const float NearerPerSecond = 30;

    private Routine? lift;
    private long heldIn;

    /// <summary>
    /// To be called in each frame in which somebody holds the piece. Whatever ends that, nobody has to put the piece down.
    /// </summary>
    public void Lift()
    {
        heldIn = Time.Frame;
        if (lift is not { IsRunning: true })
            lift = StartRoutine(RiseAndSettle());
    }

    /// <summary>The piece's clips move what is below it, so neither cuts the other off.</summary>
    private IEnumerator<Wait> RiseAndSettle()
    {
        const float unseen = 0.002f;
        var size = 1f;
        try
        {
            do
            {
                size = float.Lerp(size, IsHeld() ? LiftedSize : 1, 1 - MathF.Exp(-NearerPerSecond * Time.Delta));
                Transform.LocalScale = new Vector3(size);
                yield return Wait.Frame;
            }
            while (IsHeld() || size > 1 + unseen);
        }
        finally
        {
            Transform.LocalScale = Vector3.One;
        }

        bool IsHeld() => heldIn >= Time.Frame - 1;
    }
}
