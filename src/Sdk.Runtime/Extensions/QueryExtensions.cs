using System;
using System.Collections.Specialized;
using System.Linq;

namespace Vandrel.KZ.Extensions;

/// <summary>The part of an address behind its question mark. Identifiers are escaped otherwise: see <see cref="Rpc.Transport.UrlEscaper"/>.</summary>
public static class QueryExtensions
{
    public static string UrlEncode(this string s) => Uri.EscapeDataString(s).Replace("%20", "+");

    public static string ToQueryString(this NameValueCollection collection) =>
        string.Join('&', collection.AllKeys.Select(key => $"{key?.UrlEncode()}={collection[key]?.UrlEncode()}"));
}
