using EventType = Game.LimitedTimeEventAssistant.EventType;

namespace Game;

public class MagicMatchTournamentEventPopup : TournamentPopup<MagicMatchTournament>
{
    public const string SHOW_LITERAL = "MagicMatchEventPopup";
    public const string NOT_ENROLLED_LITERAL = "MagicMatchAnnouncement";

    public override string DialogLiteral => SHOW_LITERAL;

    public static void ShowEventAnnouncement(Action? onComplete) => Announce(EventType.MagicMatchTournamentEvent, NOT_ENROLLED_LITERAL, onComplete);

    public override EventType GetEventType() => EventType.MagicMatchTournamentEvent;
}

public sealed class MagicMatchTournamentRecapPopup : MagicMatchTournamentEventPopup
{
    public new const string SHOW_LITERAL = "MagicMatchTournamentLeaderboardRecap";
    public const string REWARD_LITERAL = "MagicMatchRewardPopup";

    public override string DialogLiteral => SHOW_LITERAL;

    protected override string GetRewardDialogName() => REWARD_LITERAL;
}
