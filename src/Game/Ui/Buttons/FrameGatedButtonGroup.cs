namespace Game;

/// <summary>Buttons of which only one can be pressed at a time: after a click all of them pause.</summary>
public sealed class FrameGatedButtonGroup : Component
{
    /// <summary>Whether the group adds all buttons below its object when it is created.</summary>
    public bool AssignChildrenOnAwake { get; set; }

    public List<FrameGatedButton> Buttons { get; } = [];

    public bool GroupCanClick => Buttons.TrueForAll(static button => button == null || button.CanClick());

    public bool AnyClickedInGroup => Buttons.Exists(static button => button != null && button.Clicked);

    /// <summary>Adds the buttons below this object that are not in the group yet. It never removes any.</summary>
    public void UpdateChildButtons()
    {
        foreach (var button in GetComponentsInChildren<FrameGatedButton>())
        {
            if (!Buttons.Contains(button))
                Buttons.Add(button);
        }

        AssignButtonGroups();
    }

    public void AssignButtonGroups() => Buttons.ForEach(button => button.AssignToButtonGroup(this));

    protected override void OnCreated()
    {
        if (AssignChildrenOnAwake)
            UpdateChildButtons();
        else
            AssignButtonGroups();
    }
}
