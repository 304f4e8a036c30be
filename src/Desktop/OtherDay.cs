using System;

namespace Desktop;

/// <summary>A clock that runs as the machine's does, from noon of another day.</summary>
internal sealed class OtherDay(DateOnly day, TimeProvider machine) : TimeProvider
{
    private readonly TimeSpan lead = new DateTimeOffset(day, new TimeOnly(12, 0), TimeSpan.Zero) - machine.GetUtcNow();

    public override DateTimeOffset GetUtcNow() => machine.GetUtcNow() + lead;
}
