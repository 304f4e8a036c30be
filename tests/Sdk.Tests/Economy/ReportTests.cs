using System;
using System.IO;
using System.Linq;
using Vandrel.KZ;
using Vandrel.KZ.Core;
using Vandrel.KZ.Core.Persistence;
using Vandrel.KZ.General;

namespace Sdk.Tests.Economy;

/// <summary>What analysts learn of a player, and rules of his past.</summary>
public class ReportTests : LedgerTest
{
    private const int OnlineStatusChanged = 50;

    [Fact]
    public void What_a_player_pays_gets_and_spends_is_reported_and_counted()
    {
        Shop();
        Assert.Null(Buy(Pouch));
        KZInventory.CreateCustomTransaction([], [], new() { [Gem.Id] = 3 });
        Await(() => Server.Query(db => db.All<int>("SELECT id FROM events ORDER BY id")) is [1, 2, 3, 10, 10]);
        Assert.Contains("\"double1\":1.99,\"double2\":1.99", Server.Query(db => db.One<string>("SELECT event FROM events WHERE id = 3")));

        var paths = KZPath.User;
        Quit();
        var counted = string.Concat(new[] { paths.PurchasesTelemetry, paths.InventoryTelemetry, paths.EventsTelemetry }.Select(
            path => BasePersistenceManager.Cryptography.Decrypt(File.ReadAllText(path), AppId)));
        Assert.All(
            [
                "\"Transactions\":1,\"Amount\":1.99", $"\"{Gold.Id}\":{{\"Credit\":100,\"Debit\":0}}", $"\"{Gem.Id}\":{{\"Credit\":0,\"Debit\":3}}",
                $"\"{OnlineStatusChanged}\":{{\"NonSegmentOccurrences\":1,",
            ],
            mark => Assert.Contains(mark, counted));
    }

    [Fact]
    public void Who_becomes_another_player_has_his_goods_at_once()
    {
        Shop();
        Assert.Null(Buy(Pouch));
        Assert.Null(LinkFB("ann"));
        Shop("tablet");
        Assert.Equal(0, KZInventory.GetItemAmount(Gold));
        Assert.Null(LinkFB("ann"));
        Assert.Equal(100, KZInventory.GetItemAmount(Gold));
    }

    protected override void Configure(Settings settings)
    {
        base.Configure(settings);
        settings.Analytics.TelemetryEvents = [new() { EventId = OnlineStatusChanged }];
    }
}
