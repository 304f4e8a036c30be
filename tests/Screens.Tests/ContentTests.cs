using System;
using System.IO;
using System.Linq;
using System.Text.RegularExpressions;
using Engine;
using Vandrel.KZ.Mediator.Monitoring;

namespace Game.Tests;

public class ContentTests
{
    [Fact]
    public void AllContentIsInOrder()
    {
        ContentTypes.Add(typeof(SharedCore.RootTask).Assembly);
        ContentTypes.Add(typeof(Vandrel.KZ.KZApi).Assembly);
        ContentTypes.Add(typeof(BoardGallery).Assembly);
        ContentTypes.Add(typeof(Match3Editor.EditorDoor).Assembly);
        ContentTypes.Add(typeof(MonitoringDisplay).Assembly);
        using var world = new World();
        var faults = string.Join('\n', ContentCheck.Run(ContentFolder()));
        Assert.True(faults.Length == 0, faults);
    }

    [Fact]
    public void EveryLanguageGivesAllFormsOfItsWords()
    {
        var folder = Path.Combine(ContentFolder(), "texts");
        foreach (var file in Directory.GetFiles(folder, "*.texts", SearchOption.AllDirectories))
        {
            var forms = Plurals.FormsIn(Path.GetRelativePath(folder, file).Split('/', '\\', '.')[0]);
            Assert.All(Regex.Matches(File.ReadAllText(file), @"\{[^{}]*\|.*?\}"), choice => Assert.Equal(forms, choice.Value.Split('|').Length));
        }
    }

    [Fact]
    public void NothingSilencesTheServicesWhenASceneIsLoaded() => Assert.DoesNotContain(
        Directory.GetFiles(ContentFolder(), "*.scene", SearchOption.AllDirectories)
            .Concat(Directory.GetFiles(ContentFolder(), "*.template", SearchOption.AllDirectories)),
        file => File.ReadAllText(file).Contains(nameof(SharedCore.MessengerHelper), StringComparison.OrdinalIgnoreCase));

    internal static string ContentFolder()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(folder.FullName, "Glimmerhold.slnx")))
            folder = folder.Parent!;
        return Path.Combine(folder.FullName, "content");
    }
}
