using System;
using System.Collections.Generic;
using System.Linq;
using Engine;

namespace Studio.Sounds;

/// <summary>Plays `.sound` recipes on the instruments that `.instrument` files describe.</summary>
internal sealed class Recipes : IKind
{
    public IEnumerable<Entry> Make(IReadOnlyList<Source> sources, Cache cache)
    {
        Dictionary<string, Source> instruments = sources.Where(source => source.File.EndsWith(".instrument", StringComparison.Ordinal))
            .ToDictionary(source => source.Title[(source.Title.LastIndexOf('/') + 1)..]);
        return Work.Each([.. sources.Except(instruments.Values)], source => Make(source, instruments, cache)).SelectMany(entries => entries);
    }

    private static Entry[] Make(Source source, Dictionary<string, Source> instruments, Cache cache)
    {
        Dictionary<string, Instrument> used = [];
        Recipe recipe = Mistake.In(() => new Recipe(source.Title, ContentLine.Parse(source.File, source.Text), Find));
        if (recipe.Notes.Count == 0)
            throw new Mistake(source.File, "there are no notes in this sound");
        string[] ingredients = [source.Title, source.Key, .. used.Keys.Order().Select(name => instruments[name].Key)];
        return Work.Each([.. recipe.Steps.Index()], version => cache.Keep(
            $"sounds/{source.Title}{(version.Index == 0 ? "" : $"-{version.Index + 1}")}.wav", () => Recording.Make(recipe, version.Item), [.. ingredients, $"{version.Item}"]));

        Instrument Find(ContentLine line, string name)
        {
            if (!instruments.TryGetValue(name, out Source? instrument))
                throw line.Fault($"there is no instrument \"{name}\"");
            if (!used.TryGetValue(name, out Instrument? known))
                used.Add(name, known = Instrument.Read(instrument.File, instrument.Text));
            return known;
        }
    }
}
