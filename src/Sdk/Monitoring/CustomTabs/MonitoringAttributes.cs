using System;

namespace Vandrel.KZ.Mediator.Monitoring;

/// <summary>Makes a class a page of the testers' panel: its public static members are what stands there, as far as they are marked.</summary>
/// <param name="name">Without one, the page is called as the class.</param>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MonitoringTabAttribute(string? name = null) : Attribute
{
    public string? Name { get; } = name;

    public int Order { get; set; }

    /// <summary>Decides among pages of the same order.</summary>
    public int SubOrder { get; set; }
}

/// <summary>Testers can read and change the value.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class MonitoringPropertyAttribute(string? name = null) : Attribute
{
    public string? Name { get; } = name;
}

/// <summary>Testers can call the method, which takes nothing and gives nothing.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class MonitoringButtonAttribute(string? name = null) : Attribute
{
    public string? Name { get; } = name;
}

/// <summary>A heading over the member.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Property)]
public sealed class MonitoringDelimiterAttribute(string text) : Attribute
{
    public string Text { get; } = text;
}

/// <summary>The member's place on its page; without one it is 0.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Property)]
public sealed class MonitoringOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
