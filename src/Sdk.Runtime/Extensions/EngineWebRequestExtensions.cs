using System.Collections.Generic;
using Engine;

namespace Vandrel.KZ.Extensions;

public static class EngineWebRequestExtensions
{
    public static void SetHeaders(this HttpRequest request, IEnumerable<KeyValuePair<string, string>> headers)
    {
        foreach (var (name, value) in headers)
            request.Headers[name] = value;
    }
}
