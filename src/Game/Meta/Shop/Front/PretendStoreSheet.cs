using Engine;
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

    public static void Show(Checkout checkout) => UIAssistant.main.ShowDialog(Dialog, checkout);

    public override void ShowScreen(object?[] input)
    {
        if (input is not [Checkout asked])
            return;
        checkout = asked;
        (product.Value, price.Value) = (asked.Product.Metadata.LocalizedTitle, asked.Product.Metadata.LocalizedPriceString);
    }

    public void Buy() => Leave()?.Pay();

    public void Cancel() => Leave()?.Cancel();

    /// <summary>A sheet that something else has pushed away must not leave its purchase waiting.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (checkout != null && !Glimmerhold.IsApplicationQuiting && UIAssistant.main != null && UIAssistant.main.IsActiveAndEnabled)
            Cancel();
    }

    private Checkout? Leave()
    {
        (var open, checkout) = (checkout, null);
        UIAssistant.main.HideDialog(Dialog);
        return open;
    }
}
