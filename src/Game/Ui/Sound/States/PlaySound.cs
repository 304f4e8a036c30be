using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>Plays an effect.</summary>
public sealed class PlaySound : SoundState
{
    private AudioSource? playing;

    public string SoundClip = "";

    /// <summary>Other sounds than <see cref="SoundClip"/> when a parameter says so.</summary>
    public List<SoundChoice> SelectionAttributes = [];

    public bool loop;

    /// <summary>Lets a second one begin while the same loop sounds.</summary>
    public bool loopAllowDuplicates = true;

    public float volume = 1;
    public float pitch = 1;

    /// <summary>Seconds after which it ends; 0 for never.</summary>
    public float durationThenStop;

    /// <summary>Ends the sound with the state.</summary>
    public bool killLoopOnStateExit;

    public override void OnExit(Animator animator, AnimatorStateInfo state, int layer)
    {
        base.OnExit(animator, state, layer);
        if (PlayOnExit || !killLoopOnStateExit || playing == null)
            return;
        playing.Stop();
        EngineObject.Destroy(playing.SceneObject);
        playing = null;
    }

    protected override void Begin(Animator animator)
    {
        var sound = SoundChoice.Of(SelectionAttributes, animator, SoundClip);
        var audio = AudioAssistant.Instance;
        if (sound.Length > 0 && (!loop || loopAllowDuplicates || audio.isLoopingSoundPlaying(sound) == null))
            playing = audio.ShotHandle(sound, volume, pitch: pitch, loop: loop, lifeTime: durationThenStop);
    }
}
