using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>Starts several routines and lets others wait until all of them are over.</summary>
public sealed class CoroutineJoin(Component owningComponent)
{
    private readonly List<Routine> _subTasks = [];

    public void StartSubtask(IEnumerator<Wait> routine) => _subTasks.Add(owningComponent.StartRoutine(routine));

    public Routine WaitForAll() => owningComponent.StartRoutine(Waiting());

    private IEnumerator<Wait> Waiting()
    {
        foreach (var subTask in _subTasks)
            yield return Wait.For(subTask);
    }
}
