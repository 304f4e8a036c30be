namespace SharedCore;

/// <summary>A task's body with all of the task's events as methods.</summary>
public abstract class ActionBase
{
    public Task? ourTask { get; private set; }

    public virtual string DefaultName => GetType().Name;

    public virtual bool HandlesExceptions => false;

    public virtual void OnStart(Task task) { }

    public virtual void OnFinish(Task task) { }

    public virtual void OnFinishAll(Task task) { }

    public virtual void OnSuspend(Task task) { }

    public virtual void OnResume(Task task) { }

    public virtual void OnCancel(Task task) { }

    public virtual void OnCancelUpdate(Task task) { }

    public virtual void OnException(Task task, Exception e) { }

    /// <summary>True when the work is done.</summary>
    public virtual bool Update(Task task, double dt) => true;

    public void register(Task task)
    {
        ourTask = task;
        task.onStart += OnStart;
        task.onFinish += OnFinish;
        task.onFinishAll += OnFinishAll;
        task.onSuspend += OnSuspend;
        task.onResume += OnResume;
        task.onCancel += OnCancel;
        task.onCancelUpdate += OnCancelUpdate;
        if (HandlesExceptions)
            task.onException += OnException;
    }
}
