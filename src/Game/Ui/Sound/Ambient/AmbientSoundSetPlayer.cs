namespace Game;

/// <summary>The sounds of a place, together with the clips that they need.</summary>
public sealed class AmbientSoundSetPlayer : Component
{
    public AudioAssistant.SoundBank Bank = new();

    /// <summary>None at all lets a place fall silent.</summary>
    public List<AmbientSoundDefinition> AmbientSounds = [];

    public bool PlayOnStart = true;

    private bool hasBank;

    [Operation] public void SetupAmbientSounds() => AudioAssistant.Instance.SetupAmbientSoundSet(AmbientSounds);

    /// <summary>A place that was hidden is heard again.</summary>
    protected override void OnEnabled()
    {
        if (hasBank && PlayOnStart && AudioAssistant.HasInstance())
            SetupAmbientSounds();
    }

    protected override IEnumerator<Wait> OnStartedRoutine()
    {
        // One that is part of a place goes with that place.
        if (Transform.Parent == null)
            World.Current.Scenes.Persist(SceneObject);
        while (!AudioAssistant.HasInstance())
            yield return Wait.Frame;
        AudioAssistant.Instance.AddSoundBank(Bank);
        hasBank = true;
        if (PlayOnStart)
            SetupAmbientSounds();
    }
}
