using Engine;
using Engine.Tests.Assets;
using SharedCore;

namespace Game.Tests;

/// <summary>A world on which the game's own statics begin afresh, with whatever content the test writes.</summary>
public abstract class GameTest : ContentTest
{
    protected GameTest()
    {
        ContentTypes.Add(typeof(Glimmerhold).Assembly);
        Messenger.Cleanup();
    }
}
