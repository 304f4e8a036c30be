using System.Net;
using System.Text;
using Net.Vandrel.Services.Shared;
using Rpc;
using Vandrel.KZ.Json;

namespace Backend;

/// <summary>What goes back to a caller.</summary>
internal sealed record Reply(HttpStatusCode Status, string ContentType, byte[] Body)
{
    public static Reply Json(string answer) => new(HttpStatusCode.OK, "application/json", Encoding.UTF8.GetBytes(answer));

    /// <summary>A service's no is an answer like any other.</summary>
    public static Reply Of(GenericFailure failure) => Json(IdlSerializer.Instance.Marshaller.Marshal<Either<GenericFailure, Void>>(failure));

    public static Reply File(byte[] content) => new(HttpStatusCode.OK, "application/octet-stream", content);

    public static Reply Error(HttpStatusCode status, string why) => new(status, "text/plain; charset=utf-8", Encoding.UTF8.GetBytes(why));
}
