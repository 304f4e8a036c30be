using System;
using System.Collections.Generic;
using Engine;

namespace SharedCore;

/// <summary>
/// Runs a routine as a task's body. The task ends with the routine, or when the component that runs it is gone or off, so
/// that nobody waits for a routine that can no longer end.
/// </summary>
public class CoroutineTaskAdapter(Component subject, IEnumerator<Wait> methodEnumerator) : ActionBase
{
    private Routine? activeCoroutine;
    private Exception? failure;
    private bool complete;

    public override void OnStart(Task task)
    {
        if (subject == null)
            return;
        activeCoroutine = subject.StartRoutine(methodEnumerator);
        Check();
    }

    public override void OnCancel(Task task)
    {
        // Stopped but kept, so that a resumed task goes on where it stood.
        if (activeCoroutine is { IsRunning: true })
            methodEnumerator = activeCoroutine.Detach();
        activeCoroutine = null;
    }

    public override void OnSuspend(Task task) => OnCancel(task);

    public override void OnResume(Task task) => OnStart(task);

    public override bool Update(Task task, double dt)
    {
        Check();
        if (failure == null)
            return complete || subject == null || !subject.IsActiveAndEnabled;

        // The tree hears of the failure once; after that the task counts as done, or it would hold its parent for ever.
        var thrown = failure;
        failure = null;
        throw new Exception($"The routine of task {task.name()} failed: {thrown.Message}", thrown);
    }

    private void Check()
    {
        if (complete || activeCoroutine is not { IsRunning: false } ended)
            return;
        complete = true;
        failure = ended.Exception;
    }
}
