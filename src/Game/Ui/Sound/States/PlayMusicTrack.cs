using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>Leads over to another piece of music.</summary>
public sealed class PlayMusicTrack : SoundState
{
    public string MusicTrack = "";

    /// <summary>Other pieces than <see cref="MusicTrack"/> when a parameter says so.</summary>
    public List<SoundChoice> SelectionAttributes = [];

    public bool looping = true;

    /// <summary>From the beginning, and not from where it was left.</summary>
    public bool rewindOnPlay;

    protected override void Begin(Animator animator)
    {
        var track = SoundChoice.Of(SelectionAttributes, animator, MusicTrack);
        if (track.Length > 0)
            AudioAssistant.Instance.PlayMusic(track, rewindOnPlay, looping);
    }
}
