using System;
using System.IO;
using Game.Tests.Journeys;

namespace Game.Tests.Play;

public class JourneyTests
{
    private static readonly DateTime Saturday = new(2026, 12, 26, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>The benchmark plays such journeys up to the last level, beginning on the current day.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void FirstDayOfASimulatedPlayerBreaksNoneOfTheCheckedRules(bool hasRestlessClock)
    {
        var home = Directory.CreateTempSubdirectory("glimmerhold-").FullName;
        new Journey(new Engine.Platform { DataFolder = home }, Saturday, seed: 1, static _ => { }) { HasRestlessClock = hasRestlessClock }.Travel(lastLevel: 100, days: 1);
        Directory.Delete(home, recursive: true);
    }
}
