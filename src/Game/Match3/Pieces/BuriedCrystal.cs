namespace Game;

/// <summary>Matches nothing. A match beside it breaks its rock, and a blue piece comes out.</summary>
public class BuriedCrystal : GardenChip
{
    public override bool IsMatchable() => false;

    public override bool IsDestroyableByEnchant() => false;

    public override bool IsDestroyableByNearMatch(bool isArrowShot) => !isArrowShot;

    public override bool IsGravityEnabled() => true;

    public override bool IsSwappable() => !IsHeld();

    public override bool CanBeTargetOfBomb() => true;

    public override IEnumerator<Wait> DestroyingRoutine(bool forced, bool isCaptureBombTarget)
    {
        if (IsSpared())
        {
            chip.Destroying = false;
            yield break;
        }

        chip.busy = true;
        yield return Wait.Frame;
        yield return Wait.For(WaitForBlockers());
        if (isCaptureBombTarget || chip.isGooEffected)
        {
            yield return Wait.For(Vanish(isCaptureBombTarget));
            yield break;
        }

        SessionAssistant.main.PauseChipDestroyFor(1);
        AudioAssistant.Shot("BuriedCrystal");
        yield return Wait.For(PlayToEnd("Explode"));
        if (chip.slot != null)
            FieldAssistant.main.GetNewSimpleChip(chip.slot.coord, Transform.Position, Chip.GetChipId("Blue"));
    }
}
