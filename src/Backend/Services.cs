using Backend.Analytics;
using Backend.Coffers;
using Backend.Exchange;
using Backend.Identities;
using Backend.Ladders;
using Backend.Ledger;
using Backend.Notifications;
using Backend.Predictions;
using Backend.Rooms;
using Backend.Social;
using Backend.Status;
using Backend.Storage;
using Backend.Teams;

namespace Backend;

/// <summary>All that the backend serves, a line for each folder.</summary>
internal static class Services
{
    public static void Open(Backstage stage)
    {
        var accounts = new Accounts(stage);
        var players = Markwell.Open(stage, accounts);
        var coffers = CofferStore.Open(stage, players);
        ValueExchange.Open(stage, players);
        Pingora.Open(stage, players);

        ServerTime.Open(stage);
        var storage = ContentStorage.Open(stage);
        Tallyhouse.Open(stage, players, storage);
        Whirlen.Open(stage);
        Nevrin.Open(stage, storage);
        Scrivane.Open(stage, players, storage);
        Dashwire.Open(stage, storage);
        SocialNetwork.Open(stage, accounts, players, coffers, storage.LevelCount);
        TeamServices.Open(stage, players, storage);
    }
}
