namespace Game;

/// <summary>A <see cref="MovesOffer"/> for the levels of the map. Shown with <c>true</c> it only asks.</summary>
public sealed class OutOfMovesEscalatingDialog : DialogPanel
{
    [Required]
    private MovesOffer offer;

    /// <param name="input">Nothing on the way back from the shop.</param>
    public override void ShowScreen(object?[] input)
    {
        base.ShowScreen(input);
        offer._openToAYS = input is [true, ..];
    }
}
