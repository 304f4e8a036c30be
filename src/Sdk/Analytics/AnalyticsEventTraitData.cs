namespace Vandrel.KZ.Mediator.Analytics;

/// <summary>A trait that goes with an event, and the column that takes it.</summary>
public record struct AnalyticsEventTraitData(string ColumnName, string TraitName);

/// <summary>A trait that goes with every event, under its own name.</summary>
public record struct AnalyticsPlayerProfileTrait(string TraitName);
