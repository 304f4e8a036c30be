using System;
using System.Linq;
using Vandrel.KZ;

namespace Game.Tests.Meta;

/// <summary>The kinds of team that the game comes with. It keeps its goods out of the ledger's main bucket, so teams are paid from another.</summary>
public class TeamFoundingTests : PlayerTest
{
    [Theory]
    [InlineData("Garden club")]
    [InlineData("Picnic")]
    public void ShippedTeamTemplatesCanBeFoundedFromASeparateBucket(string name)
    {
        GoOnline();
        Start();
        Await(() => KZApi.IsLogin);
        var kind = KZTeams.GetTeamTemplates().Single(template => template.Name == name);
        var (team, failure) = (default(KZTeamInstance), default(Exception));
        KZInventory.GrantItems(new KZInventoryItemAmountPair(kind.ItemUnit, kind.ItemAmount), "teams");
        KZTeams.CreateTeam(
            kind.Id, new KZTeamParameters { Name = "Roses" }, userData: [], requiredConditions: [], bucketId: "teams",
            id => KZTeams.GetMyTeamInstance(id.Id, mine => team = mine, Fail), Fail);
        Await(() => team != null || failure != null);
        Assert.Null(failure);
        Assert.Equal(("Roses", kind.Hierarchy[0].Name, 0), (team!.Team.Name, team.Me.Role.Name, KZInventory.GetItemAmount(kind.ItemUnit, "teams")));

        void Fail(Exception exception) => failure = exception;
    }
}
