namespace Game;

/// <summary>Does one thing when it is created, if a condition holds.</summary>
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
