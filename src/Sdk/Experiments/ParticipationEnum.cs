namespace Vandrel.KZ.Bundles.Config;

/// <summary>The player's place in an experiment or a game event.</summary>
public enum ParticipationEnum
{
    NotDefined,
    Participate,

    /// <summary>Left out by the draw, until there is a new version.</summary>
    NotParticipate,

    /// <summary>A condition does not hold yet; it is looked at again.</summary>
    NotAvailable,
}

internal static class Participations
{
    public static bool IsDecided(this ParticipationEnum participation) => participation is ParticipationEnum.Participate or ParticipationEnum.NotParticipate;
}
