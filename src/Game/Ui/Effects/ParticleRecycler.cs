namespace Game;

/// <summary>Lets a pooled effect begin afresh each time, with no particle left of the last.</summary>
public sealed class ParticleRecycler : PooledComponentInterface
{
    public bool AutoPlayOnRetrieve = true;
    public List<Particles> parts = [];

    private IEnumerable<Particles> All => parts.SelectMany(static part => part.GetComponentsInChildren<Particles>(includeInactive: true));

    public override void OnRetrieve()
    {
        if (!AutoPlayOnRetrieve)
            return;
        foreach (var particles in All)
        {
            particles.Clear();
            particles.Play();
        }
    }

    public override void OnRecycle()
    {
        foreach (var particles in All)
        {
            particles.Stop();
            particles.Clear();
        }
    }
}
