namespace Vandrel.KZ.General.Traits;

/// <summary>What a write may do to a trait.</summary>
public enum UpdateTraitType : byte
{
    CreateIfNotExists,
    CreateOrOverride,
    OverrideIfExists,
    OverrideIfExistsEvenIfLocked,
}
