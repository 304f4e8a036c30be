using System;
using System.Text;

namespace Vandrel.KZ.Tools;

/// <summary>
/// What the pretend store puts on its receipts, and the ledger looks for. It ties a transaction to its product and is no
/// secret: the money is not real either.
/// </summary>
public static class PretendSeal
{
    public static string Of(string transactionId, string productId) =>
        Convert.ToHexStringLower(System.Security.Cryptography.SHA256.HashData(Encoding.UTF8.GetBytes($"pretend\n{transactionId}\n{productId}")));
}
