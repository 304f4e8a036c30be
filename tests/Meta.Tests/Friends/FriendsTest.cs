using System;
using System.Collections.Generic;
using System.Linq;
using Sdk.Tests;

namespace Game.Tests.Friends;

/// <summary>The social client over a real backend. Machines take turns.</summary>
public abstract class FriendsTest : Meta.PlayerTest
{
    protected FriendsTest() => Server = GoOnline();

    protected static FacebookAssistant Friends => FacebookAssistant.Instance;

    protected TestBackend Server { get; }

    /// <summary>Starts the game of somebody who has signed up, up to the end of all that follows.</summary>
    protected void Join(string name, string machine = "", bool allows = true)
    {
        StartAgain(machine: machine);
        Await(() => ApiManager.IsLoggedIn && Friends.Initialized);
        var hasEnded = false;
        Friends.SignIn(() => hasEnded = true, () => hasEnded = true);
        TheSheet.SignUp(name, allows);
        Await(() => hasEnded);
        AwaitRest();
    }

    protected static void AwaitRest() => TheGame.Await(static () => !FacebookAssistant.IsAnySyncInProgress);

    /// <summary>Those who are no made-up neighbours.</summary>
    protected static List<string?> RealFriends() =>
        [.. Friends.GetInGameFriendsList().Where(friend => friend.Name?.Contains(' ') == false).Select(friend => friend.Name)];
}
