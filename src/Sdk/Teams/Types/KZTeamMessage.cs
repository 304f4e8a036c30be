using System;
using System.Collections.Generic;

namespace Vandrel.KZ;

/// <param name="ServerTimestamp">No two messages of a team have the same timestamp.</param>
public sealed record KZTeamMessage(DateTime ServerTimestamp, KZTeamId ReceiverTeamId, string Message, Guid SenderUserId);

public sealed record KZTeamMessagePage(DateTime? EarliestTimestamp, List<KZTeamMessage> Messages);
