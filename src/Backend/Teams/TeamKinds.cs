using System.Collections.Generic;
using Backend.Storage;
using Net.Vandrel.Services.Teams;

namespace Backend.Teams;

/// <summary>What designers say of teams. It is read from the content storage for each call, so what is published counts at once.</summary>
internal sealed class TeamKinds(ContentStorage storage)
{
    public List<TeamTemplate> All => storage.ReadList<TeamTemplate>("teams/templates.json");

    /// <summary>In small letters. They may stand in no text that strangers read.</summary>
    public List<string> ForbiddenWords => storage.ReadList<string>("teams/forbidden.json");
}
