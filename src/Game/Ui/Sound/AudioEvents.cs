using Engine;

namespace Game;

/// <summary>Plays a sound when its object appears, or when a control asks for it.</summary>
public class AudioActionComponent : Component
{
    public string AudioClipName = "";
    public bool IsPlayOnEnable;
    public float Delay;
    public float Volume = 1;
    public int IntervalInFrames = 1;

    public void PlaySound()
    {
        if (!AudioAssistant.HasInstance())
            EngineLog.Error("AudioAssistant has no instance. Can't play any sound");
        else
            AudioAssistant.Instance.ShotDelay(AudioClipName, Delay, Volume, IntervalInFrames);
    }

    protected override void OnEnabled()
    {
        if (IsPlayOnEnable)
            PlaySound();
    }
}

/// <summary>Lets clips play sounds: an event in the clip names the key.</summary>
public class AudioEvent : Component
{
    public virtual void SoundShot(string clip) => AudioAssistant.Shot(clip);
}
