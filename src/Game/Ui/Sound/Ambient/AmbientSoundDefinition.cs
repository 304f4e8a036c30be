namespace Game;

/// <summary>One voice of a place: steady like the wind, or heard now and then like a bird.</summary>
public sealed class AmbientSoundDefinition
{
    /// <summary>The key of a sound. Of each key there is one voice at a time.</summary>
    public string ClipName = "";

    public bool Loop;

    public float Volume = 1;

    /// <summary>From -1 on the left to 1 on the right.</summary>
    public float PanLocation;

    /// <summary>Seconds in which a loop that sounds already glides to this volume and place.</summary>
    public float FadeToDuration = 1;

    /// <summary>When one that is no loop is heard.</summary>
    public CountPerDurationTimeGenerator TimeGenerator = new();

    /// <summary>How far a single call may differ, either way.</summary>
    public float VolumeVariance;

    /// <inheritdoc cref="VolumeVariance"/>
    public float PitchVariance;

    /// <inheritdoc cref="VolumeVariance"/>
    public float PanVariance;
}
