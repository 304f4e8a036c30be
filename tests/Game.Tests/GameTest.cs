using Engine;
using Engine.Tests.Assets;
using SharedCore;

namespace Game.Tests;

/// <summary>
/// A world on which the game's own statics begin afresh, with whatever content the test writes, and without the game's own
/// unless the test asks for it.
/// </summary>
public abstract class GameTest : ContentTest
{
    protected GameTest(bool withGameContent = false)
        : base(withGameContent ? null : new Engine.Platform { ContentFolder = "none" })
    {
        ContentTypes.Add(typeof(Glimmerhold).Assembly);
        Messenger.Cleanup();
    }
}
