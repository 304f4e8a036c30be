namespace Game;

/// <summary>Drops a charm bomb on the piece that the player taps: it destroys all pieces of that colour.</summary>
public class IGBCharmBomb : IGBCaptureBomb
{
    protected override string BombKind => nameof(CharmBomb);

    protected override void Pay() => Spend(Boost.Type.IGBCharmBomb);
}
