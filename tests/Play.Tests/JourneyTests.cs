using System.IO;
using Game.Tests.Journeys;

namespace Game.Tests.Play;

public class JourneyTests
{
    /// <summary>The bench plays on from here, up to the last level.</summary>
    [Fact]
    public void TheFirstDayKeepsAllPromises()
    {
        var home = Directory.CreateTempSubdirectory("glimmerhold-").FullName;
        new Journey(new Engine.Platform { DataFolder = home }, seed: 1, static _ => { }).Travel(lastLevel: 100, days: 1);
        Directory.Delete(home, recursive: true);
    }
}
