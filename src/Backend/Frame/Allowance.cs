using System;

namespace Backend;

/// <summary>How often something may happen within an hour. Nothing of it is stored: a restart begins a new hour.</summary>
internal sealed class Allowance(Backstage stage, int times)
{
    private DateTime start;
    private int taken;

    /// <summary>False when it was too often.</summary>
    public bool Take()
    {
        if ((stage.Now - start).Duration() >= TimeSpan.FromHours(1))
            (start, taken) = (stage.Now, 0);
        return ++taken <= times;
    }
}
