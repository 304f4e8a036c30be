using System;
using System.Collections.Generic;
using System.Linq;
using Net.Vandrel.Services.Coffer;
using Newtonsoft.Json.Linq;
using Sdk.Tests;
using Vandrel.KZ.Json;
using Vandrel.KZ.Mediator;
using Vandrel.KZ.Mediator.PlayerProfile;

namespace Game.Tests.Journeys;

/// <summary>
/// Whatever a player earns or spends is reported, so all reports together must give what he owns, and the server's copy of his
/// profile must be the profile.
/// </summary>
public sealed class Books
{
    private readonly List<Account> accounts =
    [
        new("gold", "int4", static player => player.currency_balance),
        new("cherries", "int8", static player => player.cherry_balance),
        new("scrolls", "int70", static player => player.Scrolls),
    ];

    private readonly HashSet<long> levelsWon = [];
    private readonly List<string> sinceLastAgreed = [];
    private int eventsRead;

    /// <summary>Call it when the profile is there. What a new player starts with is a gift.</summary>
    public void Open() => accounts.ForEach(static account => account.Open(ApiManager.Instance.UserData));

    /// <returns>Nothing once the server has heard all and agrees.</returns>
    public string? FindDisagreement(TestBackend server)
    {
        if (Reports.Waiting > 0)
            return $"{Reports.Waiting} events do not reach the server";
        foreach (var report in server.Received().Skip(eventsRead).ToList())
        {
            eventsRead++;
            var changes = accounts.ConvertAll(account => account.Add(Convert.ToInt64(report.Column(account.Column), null)));
            if (changes.Exists(static change => change != ""))
                sinceLastAgreed.Add($"{report.EventID}: {string.Join(", ", changes.Where(static change => change != ""))}");
            if (report.EventID == 101 && report.Column("int32") is 1 or 1L)
                levelsWon.Add(Convert.ToInt64(report.Column("int25"), null));
        }

        var player = ApiManager.Instance.UserData;
        var fault = accounts.Select(account => account.FindMistake(player)).FirstOrDefault(static mistake => mistake != null)
            ?? (levelsWon.Count(level => level < player.current_level) < player.current_level - 1 ? $"The player is at level {player.current_level}, but has told of {levelsWon.Count} wins" : null)
            ?? Compare(new LegacyPlayerProfileSerializer().GetJson(player), CopyOn(server));
        if (fault != null)
            return $"{fault}. Told since the last agreement: {string.Join("; ", sinceLastAgreed)}";
        sinceLastAgreed.Clear();
        return null;
    }

    private static JObject CopyOn(TestBackend server) => new CofferRecordsConverter().ToJson(server.Query(static db => db.All(
        "SELECT name, record FROM coffer_records",
        static found => (new CofferRecordId(found.GetString(0)), IdlSerializer.Instance.Deserialize<CofferRecord>(found.GetString(1))!))).ToDictionary());

    private static string? Compare(JObject profile, JObject copy) =>
        copy.Properties().FirstOrDefault(record => !JToken.DeepEquals(record.Value, profile[record.Name])) is { } wrong
            ? $"The server's copy has {wrong}, the profile {profile[wrong.Name]}"
            : null;

    private sealed class Account(string name, string column, Func<UserData, long> balance)
    {
        private long? total;

        public string Column => column;

        public void Open(UserData player) => total ??= balance(player);

        public string Add(long change)
        {
            total += change;
            return change == 0 ? "" : $"{name} {change:+0;-0}";
        }

        public string? FindMistake(UserData player) =>
            balance(player) == total ? null : $"The player has {balance(player)} {name}, but was told of {total}";
    }
}
