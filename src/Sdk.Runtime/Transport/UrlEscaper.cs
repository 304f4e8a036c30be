using System.Diagnostics.CodeAnalysis;
using System.Web;

namespace Rpc.Transport;

/// <summary>
/// Escapes the parts of an identifier's text. Servers compare these texts as they stand, so the digits
/// must be in lower case, which <see cref="System.Net.WebUtility"/> does not give.
/// </summary>
public static class UrlEscaper
{
    [return: NotNullIfNotNull(nameof(source))]
    public static string? Escape(string? source) => HttpUtility.UrlEncode(source);

    [return: NotNullIfNotNull(nameof(source))]
    public static string? UnEscape(string? source) => HttpUtility.UrlDecode(source);
}
