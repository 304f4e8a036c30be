using System;
using System.Collections.Generic;
using System.Linq;
using Rpc.Transport;
using Vandrel.KZ;
using Vandrel.KZ.Mediator.Teams;

namespace Sdk.Tests.Teams;

public sealed class FoundingTests : TeamTest
{
    /// <summary>The calls of both ways to pay, and what becomes of them.</summary>
    public static IEnumerable<object[]> Cuts =>
        from call in new[] { "startTeamCreation", "sacrificeForTeam", "finalizeTeamCreation", "dispose", "startTeamCreation" }.Select((name, i) => (Name: name, IsInvoiced: i < 3))
        from cut in new[] { "refused", "lost", "refused, killed", "lost, killed", "killed" }
        select new object[] { call.Name, cut, call.IsInvoiced };

    [Theory]
    [MemberData(nameof(Cuts))]
    public void Wherever_it_is_cut_off_there_is_one_team_for_one_price_or_neither(string call, string cut, bool isInvoiced)
    {
        EnterWithGold();
        var template = isInvoiced ? Club : Picnic;
        using var fault = cut.StartsWith("refused", StringComparison.Ordinal) ? Server.Faults.Refuse(call, times: 1)
            : cut.StartsWith("lost", StringComparison.Ordinal) ? Server.Faults.LoseAnswer(call)
            : Server.Faults.DelayAnswer(call, times: 1);
        if (cut == "killed")
        {
            KZTeams.CreateTeam(template, Named("Roses"), [], new() { ["level"] = 10 }, null, null, null);
            Await(() => fault.Hits == 1 && Server.Query(_ => true));
        }
        else
        {
            Assert.Null(Found(template, out var failure));
            Assert.IsAssignableFrom<TransportException>(failure);
        }

        if (cut.EndsWith("killed", StringComparison.Ordinal))
        {
            Kill();
            Enter();
        }

        Settle();
        var (teams, gold) = (TeamsOnServer(), GoldOnLedger());

        // What an invoice has taken founds the next team, which costs nothing more.
        if (call != "sacrificeForTeam")
            Assert.Equal(teams == 1 ? 150 : 250, gold);
        if (teams == 0)
            Found(template);
        Settle();
        Assert.Equal((1, 150, 150), (TeamsOnServer(), GoldOnLedger(), KZInventory.GetItemAmount(Gold)));
    }

    private void EnterWithGold()
    {
        Enter();
        KZInventory.GrantItems(new KZInventoryItemAmountPair(Gold, 250));
        Settle();
    }
}
