using Vandrel.KZ.Bundles;

namespace Game;

public sealed partial class SkinnableSaleAssistant
{
    /// <summary>The rules by which a sale is set off. What its own settings do not say, those of the groups above it do.</summary>
    /// <param name="gameEvent">None for a sale of the configuration.</param>
    public sealed record TriggerSaleData(string RootPath, KZBaseGameEvent? gameEvent, TriggerSaleData? parentData)
    {
        public int ConfigId { get; init; } = -1;
        public string? CategoryMaxActivePath { get; init; }

        public int EventId => (int?)gameEvent?.Id ?? -1;
        public string TriggerPath => RootPath + ".trigger";
        public int MaxTriggers => Inherited("max_triggers");
        public int LevelsPassedCooldown => Inherited("cooldowns.levels_passed");
        public int MinutesPassedCooldown => Inherited("cooldowns.minutes_passed");
        public int TaleChaptersPassedCooldown => Inherited("cooldowns.tale_chapters_passed");
        public int TalesPassedCooldown => Inherited("cooldowns.tales_passed");
        public int CategoryMaxActive => CategoryMaxActivePath.HasValue() && Values.TryGetInt(CategoryMaxActivePath, out var most) ? most : -1;

        /// <summary>Empty for all of them.</summary>
        public string SurfacingPoints => Values.TryGetString(RootPath + ".surfacing_points", out var points) ? points ?? "" : parentData?.SurfacingPoints ?? "";

        /// <summary>Only if all settings above say so too.</summary>
        public bool Triggered
        {
            get
            {
                if (!Values.TryGetBool(TriggerPath, out var isTriggered))
                    TSLogError("Missing config field for path: " + TriggerPath);
                return isTriggered && parentData?.Triggered != false;
            }
        }

        internal NodeSource? TriggerSource => Values.TryGetVariable(TriggerPath, out var variable) ? variable?.Source : null;

        private KZConfigGroup Values => gameEvent?.GetRoot() ?? KZConfig.GetRootGroup();

        private int Inherited(string key) => Values.TryGetInt($"{RootPath}.{key}", out var value) ? value : parentData?.Inherited(key) ?? -1;
    }
}
