using System;
using Net.Vandrel.Pelican.Common;
using Vandrel.KZ.Bundles.Config;

namespace Vandrel.KZ.Mediator.Ladders;

/// <summary>What the rest of the SDK knows of a game event.</summary>
public interface ISharedGameEventData
{
    DateTime StartDate { get; }

    DateTime EndDate { get; }

    long GameEventId { get; }

    ParticipationEnum Participation { get; }

    /// <summary>How this event groups its players, if not as its ladder does.</summary>
    FormulaSegmentation? OverridenLadderSegmentation { get; }
}
