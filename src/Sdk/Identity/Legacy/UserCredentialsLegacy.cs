using System;
using System.Collections.Generic;
using Newtonsoft.Json;
using Vandrel.KZ.Core.Model.Responses.Markwell;
using Vandrel.KZ.Mediator.LogonStrategy;

namespace Vandrel.KZ.Core;

/// <summary>The file of credentials before it had a version.</summary>
public sealed record UserCredentialsLegacy(
    string? CurrentKey,
    string? CurrentJwt,
    DeviceIdType PrimaryIdType,
    Guid LastKnownCofferVersion,
    FullIdentity? CurrentIdentity,
    TokenIdentity? JwtIdentity,
    Dictionary<Guid, string>? Keys)
{
    [JsonIgnore] public Guid CurrentPrimaryId => CurrentIdentity?.Identity?.Id ?? Guid.Empty;
}
