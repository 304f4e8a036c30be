using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>Lets the counters see how the next life grows, once a second.</summary>
public sealed class LivesClock : Component
{
    protected override IEnumerator<Wait> OnStartedRoutine()
    {
        var lives = ApiManager.Instance.Lives;
        while (true)
        {
            ItemCounter.RefreshLifeTimer();
            if (lives != ApiManager.Instance.Lives)
                ItemCounter.RefreshLife();
            lives = ApiManager.Instance.Lives;
            yield return Wait.RealSeconds(1);
        }
    }
}
