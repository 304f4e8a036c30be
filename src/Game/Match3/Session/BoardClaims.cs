using System;

namespace Game;

/// <summary>
/// Counts who holds something back on the board: its rest, or the destruction of pieces. A new board begins at none, and
/// claims that come back late from an old one no longer count.
/// </summary>
public sealed class BoardClaims
{
    private int generation;

    public int Count { get; private set; }

    /// <summary>Give it back by disposing of it: in a routine with <c>using</c>, so that it returns however the routine ends.</summary>
    public Claim Take()
    {
        Count++;
        return new Claim(this, generation);
    }

    public void Reset()
    {
        generation++;
        Count = 0;
    }

    public sealed class Claim(BoardClaims claims, int generation) : IDisposable
    {
        private bool isReturned;

        public void Dispose()
        {
            if (isReturned)
                return;
            isReturned = true;
            if (generation == claims.generation)
                claims.Count--;
        }
    }
}
