using System.IO;
using Engine;

namespace Game.Tests.Ui;

public class ErrorReporterTests : GameTest
{
    [Fact]
    public void EveryErrorGetsAPageThatExplainsIt()
    {
        var reporter = new SceneObject("reporter").AddComponent<ErrorReporter>();
        reporter.IntentionalDestroy = true;
        ErrorReporter.SetCustomKey("level", "12");
        Log.Error("[Shop] The price is {0}", 7);
        EngineLog.Warning("only a warning");
        Step();
        var pages = File.ReadAllText(Path.Combine(World.Platform.DataFolder, "errors.txt"));
        Assert.Matches("^== [^\n]* \\[Shop\\] The price is \\{0\\}\n", pages);
        Assert.Contains("\nlevel: 12\n", pages);
        Assert.Contains("\n0: 7\n", pages);
        Assert.Contains(nameof(EveryErrorGetsAPageThatExplainsIt), pages);
        Assert.DoesNotContain("only a warning", pages);
        TakeErrors();

        // A disk that takes nothing must not make errors of its own.
        File.Delete(Path.Combine(World.Platform.DataFolder, "errors.txt"));
        Directory.CreateDirectory(Path.Combine(World.Platform.DataFolder, "errors.txt"));
        EngineLog.Error("one more");
        Step(3);
        Assert.Equal(["one more"], TakeErrors());
        Directory.Delete(Path.Combine(World.Platform.DataFolder, "errors.txt"));
    }
}
