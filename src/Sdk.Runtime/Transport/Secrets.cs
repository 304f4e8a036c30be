using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Linq;
using System.Text.RegularExpressions;

namespace Rpc.Transport;

/// <summary>Covers tokens, passwords and keys in whatever is written down for people to read.</summary>
public static partial class Secrets
{
    private const string Cover = "***";

    [return: NotNullIfNotNull(nameof(json))]
    public static string? Mask(string? json) => json == null ? null : Member().Replace(json, "$1" + Cover);

    public static Dictionary<string, string> Mask(IEnumerable<KeyValuePair<string, string>> headers) =>
        headers.ToDictionary(h => h.Key, h => Headers.IsCredential(h.Key) ? Cover : h.Value);

    // In a text inside a text every quote has backslashes before it, and the value ends at a quote that has as many.
    [GeneratedRegex("""((\\*)"(?:\w*token|\w*secret|\w*secretKey|accessKey|pass|\w*password|authorization|access|refresh|oldPass|newPass)\2"\s*:\s*\2")(?:(?!(?<!\\)\2").)*""", RegexOptions.IgnoreCase | RegexOptions.Singleline)]
    private static partial Regex Member();
}
