namespace Game;

/// <summary>Leads over to another piece of music. Without a name, leaving the state ends the music.</summary>
public class PlayMusicTrack : SoundState
{
    public string MusicTrack = "";
    public bool looping = true;

    /// <summary>From the beginning, and not from where it was left.</summary>
    public bool rewindOnPlay;

    protected virtual string TrackToPlay(Animator animator) => MusicTrack;

    protected override void Begin(Animator animator)
    {
        var track = TrackToPlay(animator);
        if (track.Length > 0 || PlayOnExit)
            AudioAssistant.Instance.PlayMusic(track, rewindOnPlay, looping);
    }
}

/// <summary>Other pieces when one of the animator's parameters says so.</summary>
public sealed class SelectAndPlayMusicTrack : PlayMusicTrack
{
    public List<SoundChoice> SelectionAttributes = [];

    protected override string TrackToPlay(Animator animator) => SoundChoice.Of(SelectionAttributes, animator, MusicTrack);
}
