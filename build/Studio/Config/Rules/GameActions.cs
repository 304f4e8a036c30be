using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using Bindings;

namespace Studio.Config;

/// <summary>What the game tells flows as it happens. One that waits for anything else would wait for ever.</summary>
internal static class GameActions
{
    private const int LastOfSdk = 100;

    private static readonly Dictionary<string, HashSet<string>> Known = Read();

    /// <summary>Tells the fields of an event; null when there is no such event. Those of the SDK may have any.</summary>
    public static Func<string, bool>? FieldsOf(int id) =>
        id <= LastOfSdk ? static _ => true : Known.GetValueOrDefault(id.ToString(CultureInfo.InvariantCulture)) is { } fields ? fields.Contains : null;

    private static Dictionary<string, HashSet<string>> Read()
    {
        using StreamReader table = new(typeof(GameActions).Assembly.GetManifestResourceStream("events.columns")!);
        return new EventCatalogue(table.ReadToEnd()).Variables();
    }
}
