using System;
using System.Collections.Generic;
using Engine;
using SharedCore;

namespace Game;

/// <summary>While it is enabled, it plays every feature that has something to say on the dialog before a level.</summary>
public sealed class LiveFeaturesGallery : Component, ISuperStorm
{
    private static readonly RewardData Gift = new(RewardType.crb_line_clear, 1);

    public int UnlockLevel => 1;

    public bool IsSuperStormActive => true;

    public bool IsNeedToDisplaySuperStormAbilityTutorial { get; private set; }

    public void MarkSuperStormAbilityTutorialDisplayed() => IsNeedToDisplaySuperStormAbilityTutorial = false;

    /// <summary>The gallery has no board for it to change.</summary>
    public IEnumerator<Wait> ActivateSuperStorm() => SessionAssistant.main.FinishSuperStormStep();

    protected override void OnCreated() => LimitedTimeEventAssistant.Stage(new Streak(this));

    protected override void OnEnabled() => ServiceLocator.AddRaw(this);

    protected override void OnDisabled() => ServiceLocator.Remove(this);

    /// <summary>It has no levels, and so no files.</summary>
    private sealed class Streak(LiveFeaturesGallery gallery)
        : LimitedTimeEventAssistant.SimpleEvent(id: 1, LimitedTimeEventAssistant.EventType.SunshineStreak, TimeSpan.FromHours(5)), ISunshineStreak
    {
        DateTime ISunshineStreak.EndDate => EndDate.InUtc();

        public override bool IsActive => gallery.Enabled;

        public int GetCollectedVisual() => 2;

        public IReadOnlyList<RewardData> GetCurrentRewards() => [Gift];
    }
}
