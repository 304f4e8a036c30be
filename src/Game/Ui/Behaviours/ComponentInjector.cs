namespace Game;

/// <summary>Gives another object a copy of a component, switched on.</summary>
public sealed class ComponentInjector : Component
{
    public Component? ComponentTemplate;
    public SceneObject? Target;

    protected override void OnCreated()
    {
        if (ComponentTemplate == null || Target == null)
            return;
        var copy = Target.AddComponent(ComponentTemplate.GetType());

        // So that it is enabled with its values, and not only with the usual ones.
        copy.Enabled = false;
        copy.CopyFrom(ComponentTemplate);
        copy.Enabled = true;
    }
}
