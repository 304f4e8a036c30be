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

/// <summary>Hides downloaded content that needs a newer game than this.</summary>
public sealed class DisableByAppVersion : InvokeActionOnConditionOnAwake
{
    public string MinVersionToEnable = "";

    public override bool ActionCondition()
    {
        if (Version.TryParse(MinVersionToEnable, out _))
            return !ApiManager.CompareSemanticVersionsGte(Glimmerhold.AppVersion, MinVersionToEnable);
        if (MinVersionToEnable != "")
        {
            Log.Error(
                "Unable to compare semantic versions for DisableByAppVersion on GameObject {0}. MinVersionToEnable {1} probably malformed. No action taken. Error: {2}",
                Name, MinVersionToEnable, "A version is two or three numbers with dots between them.");
        }

        return false;
    }

    public override void ActionToDo() => SceneObject.Active = false;
}
