using System;
using Vandrel.KZ.Core;
using Vandrel.KZ.Core.Model.Responses.Markwell;
using Vandrel.KZ.Mediator.Identity;
using static Vandrel.KZ.Mediator.LogonStrategy.LogonStrategyController;

namespace Vandrel.KZ.Mediator.LogonStrategy;

/// <summary>Loads the device id from a file of any version.</summary>
public sealed class LogonStrategyStateLoaderWithMigration(string appId)
    : StateLoaderWithMigration(KZPath.User.DeviceIdDataVersion, [new LogonStrategyMigrationFromZeroVersion(appId)], actualVersion: 1);

/// <summary>The file of the device id before it had a version.</summary>
public sealed record DeviceIdDataV0(FullSecondaryIdentifier? Identifier, DeviceIdType Type, string? Id, Guid Space);

public sealed class LogonStrategyMigrationFromZeroVersion(string appId)
    : RecordMigration<DeviceIdDataV0, DeviceIdData>(KZPath.User.DeviceIdData, appId, nameof(DeviceIdData.Alias))
{
    protected override DeviceIdData Convert(DeviceIdDataV0 old) => new()
    {
        Alias = old.Identifier == null ? null : IdentityAliasFactory.AliasFromFullSecondaryId(old.Identifier),
        Type = old.Type,
        Id = old.Id ?? "",
        Space = old.Space,
    };
}
