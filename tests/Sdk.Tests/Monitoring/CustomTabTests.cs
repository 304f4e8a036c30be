using System;
using System.Linq;
using Engine.Tests;
using Vandrel.KZ.Mediator.Monitoring;

namespace Sdk.Tests.Monitoring;

/// <summary>The tabs that a game adds to the monitoring panel with attributes on a class.</summary>
public class CustomTabTests : WorldTest
{
    private readonly TabDefinition tab = new CustomTabsController().GetTabDefinitions().Single(tab => tab.Name == nameof(Weather));

    [Fact]
    public void Members_with_attributes_are_listed_in_order_under_their_headings()
    {
        Assert.Equal((2, 5), (tab.Order, tab.SubOrder));
        Assert.Equal(["Rain", "Wind", "Name", "# Sky", "Clear up"], tab.Items.Select(item => item switch
        {
            TabDelimiterDefinition heading => "# " + heading.Text,
            TabButtonDefinition button => button.Text,
            ITabPropertyDefinition property => property.Name,
            _ => "",
        }));
    }

    [Fact]
    public void Edited_values_reach_the_game_and_exceptions_are_only_logged()
    {
        Weather.Wind = 7;
        var wind = tab.Items.OfType<IntTabPropertyDefinition>().Single();
        wind.Value = 70_000;
        Assert.Equal((7, 70_000L), (Weather.Wind, wind.Value));
        wind.Value = 9;
        tab.Items.OfType<BoolTabPropertyDefinition>().Single().Value = true;
        Assert.Equal((9, true), (Weather.Wind, Weather.Rain));
        tab.Items.OfType<TabButtonDefinition>().Single().OnClick();
        Assert.False(Weather.Rain);
        tab.Items.OfType<StringPropertyTabDefinition>().Single().Value = "storm";
        Assert.Collection(
            TakeErrors(),
            static error => Assert.StartsWith("Weather.Wind: System.OverflowException", error, StringComparison.Ordinal),
            static error => Assert.StartsWith("Weather.Name: System.NotSupportedException", error, StringComparison.Ordinal));
    }

    [MonitoringTab(Order = 2, SubOrder = 5)]
    private static class Weather
    {
        [MonitoringProperty]
        public static bool Rain { get; set; }

        [MonitoringProperty]
        public static short Wind { get; set; }

        [MonitoringProperty]
        public static string? Name
        {
            get => null;
            set => throw new NotSupportedException(value);
        }

        [MonitoringProperty]
        public static float Pressure { get; set; }

        [MonitoringDelimiter("Sky")]
        [MonitoringOrder(3)]
        [MonitoringButton("Clear up")]
        public static void Clear() => Rain = false;

        [MonitoringButton]
        public static void Forecast(int day) => Wind = (short)day;
    }
}
