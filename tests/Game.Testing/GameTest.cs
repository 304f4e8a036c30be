using System.IO;
using Engine;
using Engine.Tests.Assets;
using Sdk.Tests;
using SharedCore;
using Vandrel.KZ.General;

namespace Game.Tests;

/// <summary>
/// A world on which the game's own statics begin afresh, with whatever content the test writes, and without the game's own
/// unless the test asks for it.
/// </summary>
public abstract class GameTest : ContentTest
{
    private readonly bool withGameContent;
    private TestBackend? backend;

    protected GameTest(bool withGameContent = false)
        : base(OwnMachine(withGameContent))
    {
        ContentTypes.Add(typeof(Glimmerhold).Assembly);
        ContentTypes.Add(typeof(BoardGallery).Assembly);
        Messenger.Cleanup();
        LevelSequence.WithTutorials = false;
        this.withGameContent = withGameContent;
        if (withGameContent)
            Settings.Load()!.Use(TestBackend.Nowhere);

        // What an earlier test has won or chosen would come into this one's levels.
        Boost.CRBBag.Clear();
        PreGameBoostButton.bag.Clear();
    }

    protected string Profile => Path.Combine(World.Platform.DataFolder, "profile.json");

    public override void Dispose()
    {
        // The game's services complain when they go before it ends.
        if (withGameContent)
            World.Close();
        var saved = World.Platform.DataFolder;
        backend?.Dispose();
        base.Dispose();
        Directory.Delete(saved, recursive: true);
    }

    /// <summary>Gives the game a backend, before its SDK starts. Other tests play offline.</summary>
    protected TestBackend GoOnline()
    {
        backend ??= new TestBackend();
        Settings.Load()!.Use(backend.Address);
        return backend;
    }

    /// <summary>What one test saves, a muted sound or a lost life, must not meet the next.</summary>
    private static Engine.Platform OwnMachine(bool withGameContent)
    {
        var folder = Directory.CreateTempSubdirectory("glimmerhold-").FullName;
        return withGameContent ? new() { DataFolder = folder } : new() { DataFolder = folder, ContentFolder = "none" };
    }
}
