using SharedCore.InspectorComparors;

namespace Game;

/// <summary>Lets designers say whether a level that is given up costs a life.</summary>
public sealed class LifeAtStakeConditionComparer : BoolInspectorComparor
{
    protected override bool GetComparisonValue() => !ApiManager.Instance.UnlimitedLivesActive();
}
