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
    public Cover? Cover;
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

/// <summary>The server hands the colour out first.</summary>
public sealed class Cover
{
    public string? Title;
    public int Colour;
}
