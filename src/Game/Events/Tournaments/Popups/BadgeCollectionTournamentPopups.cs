using EventType = Game.LimitedTimeEventAssistant.EventType;

namespace Game;

public class BadgeCollectionTournamentEventPopup : TournamentPopup<BadgeCollectionTournament>
{
    public const string SHOW_LITERAL = "PirateTournEventPopup";
    public const string NOT_ENROLLED_LITERAL = "PirateTournAnnouncement";

    public override string DialogLiteral => SHOW_LITERAL;

    public static void ShowEventAnnouncement(Action? onComplete)
    {
        if (AdService.watchingAdNow)
        {
            onComplete?.Invoke();
            return;
        }

        Announce(EventType.BadgeCollectionTournament, NOT_ENROLLED_LITERAL, onComplete);
        if (BadgeCollectionTournament.main is { IsEnrolled: true })
            BadgeCollectionTournament.LeaderboardShown.Broadcast();
    }

    public override EventType GetEventType() => EventType.BadgeCollectionTournament;
}

public sealed class BadgeCollectionTournamentRecapPopup : BadgeCollectionTournamentEventPopup
{
    public new const string SHOW_LITERAL = "PirateTournLeaderboardRecap";
    public const string REWARD_LITERAL = "PirateTournRewardPopup";

    public override string DialogLiteral => SHOW_LITERAL;

    protected override string GetRewardDialogName() => REWARD_LITERAL;
}
