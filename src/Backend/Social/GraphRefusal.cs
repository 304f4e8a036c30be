using System.Net;
using System.Text;
using Newtonsoft.Json.Linq;

namespace Backend.Social;

/// <summary>A no in the network's own form.</summary>
internal sealed class GraphRefusal(int code, string message, string type = "OAuthException") : Objection(message)
{
    /// <summary>The login is not good, and no other call will be answered with it.</summary>
    public const int BadToken = 190;

    public const int TooOften = 4;
    public const int BadParameter = 100;
    public const int MissingPermission = 200;

    public override Reply Reply => new(
        HttpStatusCode.BadRequest,
        "application/json",
        Encoding.UTF8.GetBytes(new JObject { ["error"] = new JObject { ["message"] = Message, ["type"] = type, ["code"] = code } }.ToString()));
}
