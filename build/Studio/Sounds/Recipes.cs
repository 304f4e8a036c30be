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
        string made = Cache.KeyOf([source.Title, source.Key, .. used.Keys.Order().Select(name => instruments[name].Key)]);
        return [.. recipe.Steps.Index().Select(version =>
        {
            string name = version.Index == 0 ? source.Title : $"{source.Title}-{version.Index + 1}", key = Cache.KeyOf(made, $"{version.Index}");
            return new Entry($"sounds/{name}.wav", cache.Keep(key, () => Recording.Make(recipe, version.Item)), key);
        })];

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
