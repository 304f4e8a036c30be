using System;
using System.Collections.Generic;
using System.Linq;
using Engine;

namespace SharedCore;

/// <summary>Values of which some come up more often than others: each as often as its weight says.</summary>
public sealed class WeightedProbabilityList<T>
{
    private readonly List<(T Value, int Weight)> items = [];

    public int Count => items.Count;

    public int TotalWeight => items.Sum(item => item.Weight);

    /// <summary>One without weight never comes up.</summary>
    public void Add(T value, int weight) => items.Add((value, Math.Max(0, weight)));

    /// <summary>None when nothing has any weight.</summary>
    public T? GetRandomItem(Random? generator = null) => GetRandomItem(Draw(generator));

    /// <summary>The same, and takes it out.</summary>
    public T? RemoveRandomItem(Random? generator = null)
    {
        var found = IndexOf(Draw(generator));
        if (found < 0)
            return default;
        var value = items[found].Value;
        items.RemoveAt(found);
        return value;
    }

    /// <param name="resultWeightIndex">From 0 up to the total weight; the same number always gives the same item.</param>
    public T? GetRandomItem(int resultWeightIndex) => IndexOf(resultWeightIndex) is var found && found >= 0 ? items[found].Value : default;

    private int Draw(Random? generator) => generator?.Next(TotalWeight) ?? Chance.Shared.Range(0, TotalWeight);

    private int IndexOf(int place) => items.FindIndex(item => (place -= item.Weight) < 0);
}
