using System.Linq;

namespace Rpc.Marshaller;

/// <summary>
/// The wire's date-time formats. <see cref="WireTime"/> reads all of them; .NET's own parser fails if there are more than seven fraction
/// digits.
/// </summary>
public static class JsonNetTimeFormats
{
    private const string Seconds = "yyyy-MM-ddTHH:mm:ss";

    public const string TslDefault = Seconds + ".fff";
    public static readonly string[] Tsl = [Seconds, .. Enumerable.Range(1, 9).Select(n => Seconds + "." + new string('f', n))];

    public const string TszDefault = TslDefault + "zzz";
    public static readonly string[] Tsz = [.. Tsl.Select(f => f + "Z"), .. Tsl.Select(f => f + "zzz")];

    public const string TsuDefault = TslDefault + "Z";
    public static readonly string[] Tsu = Tsz;
}
