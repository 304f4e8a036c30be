using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>The sounds of a place, together with the clips that they need.</summary>
public sealed class AmbientSoundSetPlayer : Component
{
    public AudioAssistant.SoundBank Bank = new();

    /// <summary>None at all lets a place fall silent.</summary>
    public List<AmbientSoundDefinition> AmbientSounds = [];

    public bool PlayOnStart = true;

    public void SetupAmbientSounds() => AudioAssistant.Instance.SetupAmbientSoundSet(AmbientSounds);

    protected override IEnumerator<Wait> OnStartedRoutine()
    {
        World.Current.Scenes.Persist(SceneObject);
        while (!AudioAssistant.HasInstance())
            yield return Wait.Frame;
        AudioAssistant.Instance.AddSoundBank(Bank);
        if (PlayOnStart)
            SetupAmbientSounds();
    }
}
