namespace Game;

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
