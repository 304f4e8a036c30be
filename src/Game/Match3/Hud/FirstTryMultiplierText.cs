using System;
using System.Globalization;
using Engine;
using SharedCore;

namespace Game;

/// <summary>Says how many times over a reward is given, behind the x or X that its text was designed with.</summary>
public class FirstTryMultiplierText : Component
{
    private Text label;
    private string _prependMultiplyCharacter = "";

    /// <summary>Without one it shows the first-try multiplier alone.</summary>
    [Content]
    private RewardType _rewardType = RewardType.undefined;

    [Content]
    private EValueType _valueType = EValueType.BUFFED;

    public enum EValueType
    {
        ORIGINAL,
        BUFFED,
    }

    protected override void OnCreated()
    {
        label = GetComponent<Text>()!;
        if (label.Value.IndexOf('x', StringComparison.OrdinalIgnoreCase) is >= 0 and var sign)
            _prependMultiplyCharacter = label.Value[sign..(sign + 1)];
    }

    protected override void OnEnabled() => label.Value = _prependMultiplyCharacter + Factor().ToString(CultureInfo.InvariantCulture);

    private int Factor()
    {
        if (!ServiceLocator.Has<IRewardMultipliers>())
            return 1;
        var multipliers = ServiceLocator.Get<IRewardMultipliers>();
        var buff = _rewardType == RewardType.undefined ? 1 : multipliers.GetBuffableValue(_rewardType, _valueType == EValueType.BUFFED);
        return multipliers.CachedMultiplier * Math.Max((int)buff, 1);
    }
}
