namespace Game;

/// <summary>
/// What a <see cref="SUBoosterButton"/> puts onto a board. It adds a board booster to those that are placed before the first move.
/// </summary>
public class StartUpBooster : Component
{
    public Boost.Type brings;

    protected override void OnCreated() => Boost.CRBBag.Add(Boost.GetID(brings));
}
