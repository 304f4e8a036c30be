using System;
using System.Collections.Generic;
using System.Linq;
using Newtonsoft.Json;
using Vandrel.KZ;

namespace Sdk.Tests.Profile;

/// <summary>A small profile with one member of each kind. A merge keeps the better of both.</summary>
public sealed class Diary : IPlayerProfile
{
    public int Level = 1;
    public string? Motto;
    [CofferDontSave] public int Gold;
    [CofferPublic] public int Best;
    [CofferExpandArray(2)] public List<int> Stars = [];
    [CofferExpandDictionary] public Dictionary<string, int> Visits = [];

    [JsonIgnore]
    public int Merges { get; private set; }

    [JsonIgnore]
    public bool RefusesToMerge { get; init; }

    public bool Merge(IPlayerProfile serverSave)
    {
        if (RefusesToMerge)
            throw new InvalidOperationException("No.");
        Merges++;
        var other = (Diary)serverSave;
        (Level, Best, Motto) = (Math.Max(Level, other.Level), Math.Max(Best, other.Best), Motto ?? other.Motto);
        Stars.AddRange(other.Stars.Skip(Stars.Count));
        return true;
    }
}
