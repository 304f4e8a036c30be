using System.IO;
using Game.Tests.Journeys;

namespace Game.Tests.Play;

public class JourneyTests
{
    /// <summary>The bench plays on from here, up to the last level.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheFirstDayKeepsAllPromises(bool hasRestlessClock)
    {
        var home = Directory.CreateTempSubdirectory("glimmerhold-").FullName;
        new Journey(new Engine.Platform { DataFolder = home }, seed: 1, static _ => { }) { HasRestlessClock = hasRestlessClock }.Travel(lastLevel: 100, days: 1);
        Directory.Delete(home, recursive: true);
    }
}
