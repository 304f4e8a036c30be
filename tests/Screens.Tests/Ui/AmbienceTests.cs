using System.Collections.Generic;
using Engine;

namespace Game.Tests.Ui;

public class AmbienceTests() : GalleryTest("ambience")
{
    private static AudioAssistant Audio => AudioAssistant.main;

    [Fact]
    public void SoundSharedByTwoPlacesKeepsPlayingAndOtherSoundsFadeOut()
    {
        var wind = Assert.Single(Playing("Wind"));
        Press("Night");
        Step(30);
        Assert.Same(wind, Assert.Single(Playing("Wind")));
        Assert.Equal(0.75f, wind.Volume, 0.02f);
        Assert.Equal(-0.3f, wind.Pan, 0.02f);

        // In the middle of that glide, the wind is switched off and at once on again.
        Part<AmbientSoundSetPlayer>("Inside").SetupAmbientSounds();
        Part<AmbientSoundSetPlayer>("ByDay").SetupAmbientSounds();
        Step(30);
        Assert.Equal((2, true), (Playing("Wind").Count, wind.Volume is > 0.3f and < 0.45f));
        Step(35);
        Assert.Equal((true, 0.5f), (wind == null, Assert.Single(Playing("Wind")).Volume));

        Audio.FadeOutAllAmbientSounds(2);
        Step(90);
        Assert.Single(Playing("Wind"));
        Step(35);
        Assert.Empty(Playing("Wind"));
    }

    [Fact]
    public void AmbientCallNeitherOverlapsItselfNorPlaysWhileMuted()
    {
        var calls = 0;
        void Count(AudioClip clip) => calls++;
        Audio.StopAllAmbientSounds();
        Assert.Empty(Playing("Wind"));
        Audio.sounds.Add(new() { name = "Owl", clips = [new AudioClip(new short[2000], 1, 1000)] });
        Audio.SetUpAmbientSound(new() { ClipName = "Owl", TimeGenerator = new() { Count = 100 } });
        AudioAssistant.ShotHandler += Count;
        Step(300);
        Audio.SetSoundMute(true);
        Step(300);
        AudioAssistant.ShotHandler -= Count;
        Assert.InRange(calls, 2, 3);
        Assert.Null(Audio.isLoopingSoundPlaying("Owl"));
    }

    [Fact]
    public void AmbientLoopMutedAtItsStartPlaysInTheNextPlace()
    {
        Press("Hush");
        Audio.SetSoundMute(true);
        Press("Day");
        Assert.Empty(Playing("Wind"));
        Audio.SetSoundMute(false);
        Press("Night");
        Assert.Single(Playing("Wind"));
    }

    [Fact]
    public void MutingStopsLoopsAndUnmutingRestoresTheAmbientSounds()
    {
        Audio.ShotHandle("Wind", 1, loop: true);
        Audio.SetSoundMute(true);
        Assert.Empty(Playing("Wind"));
        Step(30);
        Audio.SetSoundMute(false);
        Step();
        Assert.Single(Playing("Wind"));
        Audio.SetSoundMute(false);
        Assert.Single(Playing("Wind"));
    }

    private static List<AudioSource> Playing(string sound) =>
        Find.All<AudioSource>().FindAll(source => source.IsPlaying && source.Name.Contains(sound));
}
