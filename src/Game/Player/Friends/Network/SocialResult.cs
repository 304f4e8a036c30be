using System.IO;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Game;

/// <summary>An answer of the social network: its text, and what went wrong, if anything.</summary>
public sealed record SocialResult(string RawResult, string? Error = null)
{
    private JObject? answer;

    /// <summary>The player has thought better of it. That is no error.</summary>
    public bool Cancelled { get; init; }

    /// <summary>Of a request for a picture.</summary>
    public Texture? Texture { get; init; }

    public bool IsGood => !Cancelled && string.IsNullOrEmpty(Error);

    /// <summary>The text as an object; an empty one when it is none. Times stay texts.</summary>
    public JObject Answer => answer ??= Parse();

    /// <summary>Whom a request has gone to.</summary>
    public List<string> To => Answer["to"] is JArray recipients ? [.. recipients.Select(recipient => (string)recipient!)] : [];

    /// <summary>The network's own number of what went wrong; 0 when it has not said one.</summary>
    public int ErrorCode => Answer["error"] is JObject error && error["code"] is JValue { Type: JTokenType.Integer } code ? (int)code : 0;

    /// <summary>What kind of mistake it was; empty when the network has not said.</summary>
    public string ErrorType => Answer["error"] is JObject error ? (string?)error["type"] ?? "" : "";

    private JObject Parse()
    {
        try
        {
            using var reader = new JsonTextReader(new StringReader(RawResult)) { DateParseHandling = DateParseHandling.None };
            return JToken.ReadFrom(reader) as JObject ?? [];
        }
        catch (JsonException)
        {
            return [];
        }
    }
}
