using System;
using System.Linq;
using Engine;

namespace Studio.Tests;

public sealed class SoundTests : BuildTest
{
    private const string Pipe = "held 1 0\nattack 0.01\nrelease 0.05";

    [Fact]
    public void Notes_are_in_tune_and_each_step_makes_a_version()
    {
        Write("sounds/pipe.instrument", Pipe);
        Write("sounds/ui/call.sound", "steps 0 12\nplay pipe A4 for 1");
        var pack = Build();
        Assert.Equal(440, FrequencyOf(SoundFile.Read(pack, "ui/call")!), 1.0);
        Assert.Equal(880, FrequencyOf(SoundFile.Read(pack, "ui/call-2")!), 1.0);
        Assert.Null(SoundFile.Read(pack, "ui/call-3"));
    }

    [Fact]
    public void Bundles_play_on_the_instruments_of_the_game()
    {
        Write("sounds/instruments/pipe.instrument", Pipe);
        Write("bundles/far/sounds/call.sound", "play pipe A4 for 1");
        Assert.Equal(440, FrequencyOf(SoundFile.Read(Build("far"), "call")!), 1.0);
    }

    [Fact]
    public void Music_lasts_its_bars_and_rings_on_into_its_beginning()
    {
        Write("sounds/pipe.instrument", Pipe.Replace("release 0.05", "release 0.5"));
        Write("sounds/tune.sound", "music 120 4\nroom 1 -6\nchords\n  D A7\npart pipe from D4\n  1 - - - | 1 - - 2");
        var tune = SoundFile.Read(Build(), "tune")!;
        Assert.Equal(4, tune.Length, 0.001);
        Assert.Equal(2, tune.Channels);

        // The last note is heard over the seam, and the wave goes on there as it does elsewhere.
        var left = tune.Samples.Where((_, i) => i % 2 == 0).Select(sample => (int)sample).ToArray();
        Assert.True(left[..100].Max(Math.Abs) > 100);
        var largestStep = left.Zip(left.Skip(1), (one, next) => Math.Abs(next - one)).Max();
        Assert.InRange(Math.Abs(left[0] - left[^1]), 0, largestStep);
    }

    [Theory]
    [InlineData("play pipe H4", 1, "H4")]
    [InlineData("\nplay harp C4", 2, "harp")]
    [InlineData("play pipe C4 louder 3", 1, "louder")]
    [InlineData("room big 3", 1, "big")]
    [InlineData("music 90 3\nchords\n  C Xm", 3, "Xm")]
    [InlineData("music 90 3\nchords\n  C G C\npart pipe\n  1 | 2", 4, "2 bars")]
    [InlineData("level 2", 1, "below 0")]
    [InlineData("room 1 -9", 1, "no notes")]
    public void A_faulty_recipe_is_named_with_its_line(string recipe, int line, string reason)
    {
        Write("sounds/pipe.instrument", Pipe);
        Write("sounds/bad.sound", recipe);
        AssertMistake("sounds/bad.sound", line, reason);
    }

    /// <summary>Counts how often the middle of the sound rises through zero.</summary>
    private static double FrequencyOf(AudioClip clip)
    {
        var middle = clip.Samples[(clip.Rate / 4)..(clip.Rate * 3 / 4)];
        var rises = Enumerable.Range(1, middle.Length - 1).Where(i => middle[i - 1] < 0 && middle[i] >= 0).ToArray();
        return (rises.Length - 1) * (double)clip.Rate / (rises[^1] - rises[0]);
    }
}
