using Vandrel.KZ.Mediator.Ladders;

namespace Vandrel.KZ.Mediator.Monitoring;

/// <summary>A ladder, which unfolds to the player's place in it.</summary>
public sealed class MonitoringLadderEntry : PoolObject
{
    [Required] private Text entryName;
    [Required] private SceneObject contentToHide;
    [Required] private Text contentText;
    [Required] private DropDownIcon dropDownIcon;

    private bool opened;

    public void SetLadder(KeyValuePair<Guid, RuntimeLadderInstance> ladder)
    {
        entryName.Value = ladder.Value.LadderTemplate.Name;
        dropDownIcon.IsVisible = true;
        contentText.Value = LadderReport.Of(ladder.Key, ladder.Value);
    }

    [Operation] public void OpenClose() => Fold(!opened);

    public override void ResetState() => Fold(false);

    protected override void OnCreated() => Fold(false);

    private void Fold(bool isOpen)
    {
        opened = contentToHide.Active = isOpen;
        dropDownIcon.IsUnfold = isOpen;
    }
}
