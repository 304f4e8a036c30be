namespace Game;

/// <summary>What a blocker does to the cell that it stands in.</summary>
public abstract partial class IBlock
{
    private bool holdsPieces;

    /// <summary>The cell hands nothing on until the blocker has gone.</summary>
    protected void HoldPieces()
    {
        holdsPieces = true;
        slot.slotGravity.Enabled = false;
    }

    protected void LetPiecesFall()
    {
        // The cell may have gone first, together with the board.
        if (holdsPieces && slot != null)
            slot.slotGravity.Enabled = true;
        holdsPieces = false;
    }

    /// <summary>Pieces can come into the cell again, though the blocker may still say goodbye.</summary>
    protected void LeaveCell()
    {
        if (slot.block == this)
            slot.block = null;
        if (slot.blockTop == this)
            slot.blockTop = null;
        if (slot.blockBottom == this)
            slot.blockBottom = null;
        SessionAssistant.ReshadingRequested = true;
    }
}
