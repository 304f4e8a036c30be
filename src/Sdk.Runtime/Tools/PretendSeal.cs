namespace Vandrel.KZ.Tools;

/// <summary>
/// What the pretend store puts on its receipts, and the ledger looks for. It ties a transaction to its product and is no
/// secret: the money is not real either.
/// </summary>
public static class PretendSeal
{
    public static string Of(string transactionId, string productId) =>
        SHA256.Get($"pretend\n{transactionId}\n{productId}");
}
