using System.Collections.Generic;
using System.Text;
using Backend.Storage;
using Net.Vandrel.Services.Teams;
using Vandrel.KZ.Json;

namespace Backend.Teams;

/// <summary>What designers say of teams. It is read from the content storage for each call, so what is published counts at once.</summary>
internal sealed class TeamKinds(ContentStorage storage)
{
    public List<TeamTemplate> All => Read<TeamTemplate>("teams/templates.json");

    /// <summary>In small letters. They may stand in no text that strangers read.</summary>
    public List<string> ForbiddenWords => Read<string>("teams/forbidden.json");

    private List<T> Read<T>(string path) => storage.Find(path) is { } bytes ? IdlSerializer.Instance.Deserialize<List<T>>(Encoding.UTF8.GetString(bytes))! : [];
}
