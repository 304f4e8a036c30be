using System.Numerics;

namespace Game;

/// <summary>
/// What clips move. They name it as members of the puppet, and need not care which style he wears. What a clip leaves
/// alone goes back to rest.
/// </summary>
public sealed partial class Puppet
{
    /// <summary>In units of art, as he is drawn.</summary>
    public float Sway;

    public float Lift;

    /// <summary>Degrees to the viewer's left.</summary>
    public float Lean;

    /// <summary>Degrees around himself, on top of how the whole puppet is turned.</summary>
    public float Turn;

    /// <summary>How tall the body is; it grows as much wider as it gets lower.</summary>
    public float Height = 1;

    /// <summary>Degrees: to the viewer's right, down, and to the viewer's left.</summary>
    public float HeadTurn;

    public float Nod;
    public float HeadTilt;

    /// <summary>Degrees by which a wing is lifted from the body.</summary>
    public float LeftWing;

    public float RightWing;

    /// <summary>From half on, the wings lie over his face when they are lifted.</summary>
    public float Cover;

    /// <summary>1 are open eyes, 0 closed ones.</summary>
    public float Lids = 1;

    /// <summary>From half on, he smiles with his eyes.</summary>
    public float Joy;

    /// <summary>How wide the beak is open, from 0 to 1.</summary>
    public float Beak;

    /// <summary>Where he looks: from -1, -1 at the lower left to 1, 1.</summary>
    public float LookX;

    public float LookY;

    private void Rest()
    {
        Sway = Lift = Lean = Turn = HeadTurn = Nod = HeadTilt = LeftWing = RightWing = Cover = Joy = Beak = LookX = LookY = 0;
        Height = Lids = 1;
    }
}
