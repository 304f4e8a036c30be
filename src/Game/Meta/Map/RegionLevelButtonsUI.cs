using System;
using Engine;

namespace Game;

/// <summary>The way from the map into the player's newest level.</summary>
public sealed class RegionLevelButtonsUI : Component
{
    [Required]
    private Text label;

    private static int NewestLevel => Math.Min(ApiManager.Instance.CurrentLevel, RegionManager.Instance.TotalLevelsCount());

    public void OnClick() => Level.LoadAndStartMainMapLevel(NewestLevel, retry: false);

    protected override void OnEnabled() => label.Value = Level.GetTitle(NewestLevel);
}
