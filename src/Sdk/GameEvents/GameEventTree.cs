using System;
using Net.Vandrel.Pelican.Common;
using Vandrel.KZ.Bundles.Evaluator;
using Vandrel.KZ.Bundles.Variables;

namespace Vandrel.KZ.Bundles.Events;

/// <summary>The configuration of one game event: when and for whom it is under "general", the game's own values under "content".</summary>
public sealed class GameEventTree : ConfigTree
{
    /// <summary>Throws if the bundle lacks what every event must have.</summary>
    public GameEventTree(BinariesConfigOperator binariesConfigOperator, FormulaCalculator formulaCalculator, IExperimentsTree? experimentsTree, SpeedGameEvent bundle)
        : base(binariesConfigOperator, formulaCalculator, experimentsTree)
    {
        Id = bundle.Id;
        SetupTree(bundle, new GameEventTreeIdentifier(Id, bundle.Version));
        Content = this.GetGroup("content");
        _ = (Name, StartDate, EndDate, UseDuration ? Duration : 0, Exclusive, Exposure, TargetSegment);
    }

    public long Id { get; }

    public RuntimeConfigGroup Content { get; }

    public string Name => this.GetString("general.name")!;

    public DateTime StartDate => Date("general.startDate");

    public DateTime EndDate => Date("general.endDate");

    /// <summary>What starts at ten starts at ten on every player's own clock.</summary>
    public bool UseDeviceTime => this.GetBool("general.useDeviceTime");

    /// <summary>In seconds.</summary>
    public int Duration => this.GetInt("general.duration");

    /// <summary>Each player has <see cref="Duration"/> from joining, also beyond the end.</summary>
    public bool UseDuration => this.GetBool("general.useFixedDuration");

    /// <summary>Nobody plays it and another event at the same time.</summary>
    public bool Exclusive => this.GetBool("general.exclusive");

    /// <summary>The share of its audience that takes part.</summary>
    public float Exposure => (float)this.GetDouble("general.exposure");

    public string? MinVersion => this.TryGetString("general.minVersion", out var version) ? version : null;

    public Formula TargetSegment => this.GetFormula("general.targetSegment");

    public Guid? LadderId => this.TryGetLadderId("general.leaderboard", out var id) ? id : null;

    public FormulaSegmentation? LadderSegmentationOverride =>
        this.TryGetString("general.leaderboardSegmentationOverride", out var name)
        && this.TryGetFormulaSegmentation($"general.leaderboardSegmentation.{name}", out var segmentation)
            ? segmentation
            : null;

    private DateTime Date(string path) => this.GetVariable<RuntimeConfigString>(path).AsDateTime(ignoreTimezone: UseDeviceTime);
}
