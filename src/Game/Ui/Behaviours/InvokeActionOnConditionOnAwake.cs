namespace Game;

/// <summary>Runs <see cref="ActionToDo"/> when it is created, if <see cref="ActionCondition"/> is true.</summary>
public abstract class InvokeActionOnConditionOnAwake : Component
{
    public virtual bool ActionCondition() => false;

    public virtual void ActionToDo() { }

    protected override void OnCreated()
    {
        if (ActionCondition())
            ActionToDo();
    }
}
