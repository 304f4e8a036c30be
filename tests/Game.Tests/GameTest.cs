using Engine.Tests;
using SharedCore;

namespace Game.Tests;

/// <summary>A world on which the game's own statics begin afresh.</summary>
public abstract class GameTest : WorldTest
{
    protected GameTest()
    {
        Messenger.Cleanup();
    }
}
