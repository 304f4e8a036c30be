using Vandrel.KZ.Purchasing;

namespace Game;

/// <summary>Where a phone would show its store's sheet: it names the product and its price, and says that no money is taken.</summary>
public sealed class PretendStoreSheet : DialogPanel
{
    private const string Dialog = "PretendStoreSheet";

    [Required]
    private Text product;

    [Required]
    private Text price;

    private Checkout? checkout;

    public static void Show(Checkout checkout) => UIAssistant.main.StartRoutine(Ask(checkout));

    public override void ShowScreen(object?[] input)
    {
        if (input is not [Checkout asked])
            return;
        checkout = asked;
        (product.Value, price.Value) = (asked.Product.Metadata.LocalizedTitle, asked.Product.Metadata.LocalizedPriceString);
    }

    [Operation] public void Buy() => Leave()?.Pay();

    [Operation] public void Cancel() => Leave()?.Cancel();

    /// <summary>A sheet that something else has pushed away, or has kept from coming, must not leave its purchase waiting.</summary>
    private static IEnumerator<Wait> Ask(Checkout checkout)
    {
        yield return Wait.For(UIAssistant.main.DoShowDialog(Dialog, immediate: false, isPopup: false, [checkout]));
        if (!checkout.IsOver)
            UIAssistant.main.HideDialog(Dialog);
        checkout.Cancel();
    }

    private Checkout? Leave()
    {
        (var open, checkout) = (checkout, null);
        UIAssistant.main.HideDialog(Dialog);
        return open;
    }
}
