namespace Game;

/// <summary>A feature with values that buffs can change.</summary>
public interface IBuffable
{
    InstantBuffHandler InstantBuffHandler { get; }

    /// <summary>The value without any buff; false for a type that is not the feature's.</summary>
    bool TryGetOriginalBuffableValue(RewardType buff, out float value, float defaultValue);

    bool CanDisplayBuff(RewardType buff);

    bool TryGetBuffIconName(RewardType buff, out string? name);

    bool TryGetBuffIconTemplate(RewardType buff, out SceneObject? icon);

    /// <summary>The feature is running, so that it makes sense to offer its buffs.</summary>
    bool IsEligibleForBuff();
}
