namespace Game;

/// <summary>
/// Counts who holds something back: the board's rest, the player's hand, a screen that still moves. After a reset it
/// begins at none, and claims that come back late from before no longer count.
/// </summary>
/// <param name="onChanged">Called whenever the count has changed.</param>
public sealed class Claims(Action? onChanged = null)
{
    private int generation;

    public int Count { get; private set; }

    /// <summary>Give it back by disposing of it: in a routine with <c>using</c>, so that it returns however the routine ends.</summary>
    public Claim Take()
    {
        Count++;
        onChanged?.Invoke();
        return new Claim(this, generation);
    }

    public void Reset()
    {
        generation++;
        Count = 0;
        onChanged?.Invoke();
    }

    private void Return(int takenIn)
    {
        if (takenIn != generation)
            return;
        Count--;
        onChanged?.Invoke();
    }

    public sealed class Claim(Claims claims, int generation) : IDisposable
    {
        private bool isReturned;

        public void Dispose()
        {
            if (isReturned)
                return;
            isReturned = true;
            claims.Return(generation);
        }
    }
}
