using EventType = Game.LimitedTimeEventAssistant.EventType;

namespace Game;

public class StarTournamentEventPopup : TournamentPopup<StarTournamentEvent>
{
    public const string SHOW_LITERAL = "StarTournamentLeaderboard";
    public const string NOT_ENROLLED_LITERAL = "StarTournamentNoStars";

    public override string DialogLiteral => SHOW_LITERAL;

    public static void ShowEventAnnouncement(Action? onComplete) => Announce(EventType.StarTournamentEvent, NOT_ENROLLED_LITERAL, onComplete);

    public override EventType GetEventType() => EventType.StarTournamentEvent;
}

public sealed class StarTournamentRecapPopup : StarTournamentEventPopup
{
    public new const string SHOW_LITERAL = "StarTournamentLeaderboardRecap";
    public const string REWARD_LITERAL = "StarTournamentRewardPopup";

    public override string DialogLiteral => SHOW_LITERAL;

    protected override string GetRewardDialogName() => REWARD_LITERAL;
}
