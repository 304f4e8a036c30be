using System;
using System.Collections.Generic;
using Newtonsoft.Json;
using Rpc.Marshaller;

namespace Rpc.Transport;

/// <summary>A call, in one direction or the other.</summary>
[JsonConverter(typeof(WebSocketRequestMessage_JsonNetConverter))]
public sealed class WebSocketPackageMessageJson(string? kind = null) : WebSocketMessageBase(kind)
{
    public string? Id { get; set; }
    public string? Service { get; set; }
    public string? Method { get; set; }
    public Dictionary<string, string?>? Headers { get; set; }

    /// <summary>The arguments, as JSON.</summary>
    public string? Data { get; set; }
}

public sealed class WebSocketRequestMessage_JsonNetConverter : JsonNetConverter<WebSocketPackageMessageJson>
{
    private static readonly RecordKeys Keys = new("WebSocketPackageMessageJson", "kind", "id", "service?", "method?", "headers?", "data?");

    public override void WriteJson(JsonWriter writer, WebSocketPackageMessageJson? value, JsonSerializer serializer)
    {
        writer.WriteStartObject();
        Text("kind", value!.Kind);
        Text("id", value.Id);
        if (!string.IsNullOrEmpty(value.Service))
            Text("service", value.Service);
        if (!string.IsNullOrEmpty(value.Method))
            Text("method", value.Method);
        if (value.Headers is { Count: > 0 } headers)
        {
            ToWire.Key(writer, "headers");
            ToWire.Map(writer, headers, ToWire.Text);
        }

        if (!string.IsNullOrEmpty(value.Data))
        {
            ToWire.Key(writer, "data");
            writer.WriteRawValue(value.Data);
        }

        writer.WriteEndObject();

        void Text(string key, string? text)
        {
            ToWire.Key(writer, key);
            ToWire.Text(writer, text);
        }
    }

    public override WebSocketPackageMessageJson ReadJson(
        JsonReader reader, Type objectType, WebSocketPackageMessageJson? existingValue, bool hasExistingValue, JsonSerializer serializer)
    {
        var message = new WebSocketPackageMessageJson();
        var members = MemberReader.Strict(reader, Keys);
        while (members.Next())
        {
            switch (members.Index)
            {
                case 0: message.Kind = FromWire.Text(reader); break;
                case 1: message.Id = FromWire.Text(reader); break;
                case 2: message.Service = FromWire.Text(reader); break;
                case 3: message.Method = FromWire.Text(reader); break;
                case 4: message.Headers = FromWire.Map(reader, FromWire.Text); break;
                case 5: message.Data = WebSocketMessageBase.Raw(reader); break;
            }
        }

        return message;
    }
}
