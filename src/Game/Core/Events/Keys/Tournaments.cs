namespace Game;

/// <summary>The royal tournament.</summary>
public static partial class MessengerEvents
{
    public static class RoyalTournament
    {
        public static readonly EventKey OnTransitionFromMainMapToRoyalTournamentFinished = new("MessengerEvents.RoyalTournamentOnTransitionFromMainMapToRoyalTournamentFinished");
        public static readonly EventKey OnRoyalTournamentExpired = new("MessengerEvents.RoyalTournamentOnRoyalTournamentExpired");
        public static readonly EventKey<FlowOperationBase> AddOperation_FlowOperationBase = new("MessengerEvents.RoyalTournamentAddOperation");
        public static readonly EventKey SceduleRoyalTournamentOperations = new("MessengerEvents.RoyalTournamentSceduleRoyalTournamentOperations");
        public static readonly EventKey CancelFlowQueue = new("MessengerEvents.RoyalTournamentCancelFlowQueue");
        public static readonly EventKey<bool> GoToTournamentsRegionAndShowPopup_Bool = new("MessengerEvents.RoyalTournamentGoToTournamentsImmidiately_Bool");
        public static readonly EventKey GoToTournamentsImmidiately = new("MessengerEvents.RoyalTournamentGoToTournamentsImmidiately");
        public static readonly EventKey<Transform> InjectCrownTargert_Transform = new("MessengerEvents.RoyalTournamentInjectCrownTargert_Transform");
    }
}
