namespace Match3Editor;

/// <summary>Begins a dialogue in its first field, and lets Tab go round its controls in the order in which they stand.</summary>
public sealed class DialogueNavigation : Component
{
    protected override void OnEnabled() => StartRoutine(BeginInFirstField());

    protected override void OnFrame()
    {
        if (!Input.WasPressed(Key.Tab))
            return;
        var controls = GetComponentsInChildren<Control>().FindAll(control => control.IsUsable && control.GetComponentInParent<ScrollView>() == null);
        if (controls.Count == 0)
            return;
        var place = controls.IndexOf(Focus.Current!);
        if (!Keys.IsDown(Key.LeftShift) && !Keys.IsDown(Key.RightShift))
            MoveTo(controls[(place + 1) % controls.Count]);
        else
            MoveTo(place > 0 ? controls[place - 1] : controls[^1]);
    }

    private static void MoveTo(Control control)
    {
        Focus.Current = control;
        if (control is InputField field)
            field.SelectAll();
    }

    /// <summary>The keys that opened the dialogue are not meant for the field.</summary>
    private IEnumerator<Wait> BeginInFirstField()
    {
        yield return Wait.EndOfFrame;
        if (GetComponentInChildren<InputField>() is InputField first)
            MoveTo(first);
    }
}
