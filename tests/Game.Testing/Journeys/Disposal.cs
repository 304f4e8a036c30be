using System;

namespace Game.Tests.Journeys;

internal sealed class Disposal(Action end) : IDisposable
{
    public void Dispose() => end();
}
