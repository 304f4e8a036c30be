namespace Game;

/// <summary>Somebody who may be chosen.</summary>
public sealed class RequestSheetRow : Component
{
    [Required]
    private Image portrait;

    [Required]
    private Text friendName;

    [Required]
    private SceneObject mark;

    private string id = "";
    private Action<string>? onToggled;

    public void Show(RequestSheet.Person person, bool isChosen, Action<string> toggled)
    {
        (id, onToggled) = (person.Id, toggled);
        portrait.Sprite = Assets.Load<Sprite>("avatars/" + person.Portrait);

        // Whoever it is may have called himself anything.
        (friendName.HasTags, friendName.Value, mark.Active) = (false, person.Name, isChosen);
    }

    [Operation] public void Toggle()
    {
        AudioAssistant.Shot("UIButton");
        onToggled?.Invoke(id);
    }
}
