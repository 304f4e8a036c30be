using System;

namespace Vandrel.KZ;

public sealed record KZTeamId(long Id, Guid TemplateId)
{
    public override string ToString() => FormattableString.Invariant($"{Id}:{TemplateId}");
}
