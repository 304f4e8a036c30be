using System;
using System.Linq;

namespace Game.Tests.Friends;

public class LoginTests : FriendsTest
{
    [Fact]
    public void TwoWhoSignUpAreFriendsAndSeeHowFarTheyAre()
    {
        Start();
        Join("Ann", "first");
        UserData.SetScore(1, 5000, stars: 2);
        UserData.SetScore(2, 7000, stars: 2);
        Api.Save();
        Await(() => Server.Query(db => db.One<int>("SELECT count(*) FROM coffer_records WHERE record LIKE '%7000%'")) > 0);

        Join("Bob", "second");
        var ann = Friends.GetInGameFriendsList().Single(friend => friend.Name == "Ann");
        Assert.Equal(["Ann"], RealFriends());
        Assert.Equal([5000, 7000], Api.ScoresForFriend(ann)!.Select(entry => entry.score));
        Assert.Equal((8, "Bob"), (Friends.GetInGameFriendsList().Count - 1, Friends.Me.Name));
    }
}
