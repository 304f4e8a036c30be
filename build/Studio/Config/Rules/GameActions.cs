using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using Bindings;

namespace Studio.Config;

/// <summary>What the game tells flows as it happens. One that waits for anything else would wait for ever.</summary>
internal static class GameActions
{
    private static readonly Dictionary<string, HashSet<string>> Known = Read();

    /// <summary>Tells the fields of an event; null when there is no such event. Those of the SDK may have any.</summary>
    /// <param name="settings">They announce the game's events to the SDK. Where they name none, every event is taken on trust.</param>
    public static Func<string, bool>? FieldsOf(int id, GameSettings settings) =>
        Known.GetValueOrDefault(id.ToString(CultureInfo.InvariantCulture)) is { } fields ? fields.Contains
        : IsOfSdk(id) || !settings.HasEvents ? static _ => true : null;

    private static bool IsOfSdk(int id) => id is (>= 1 and <= 10) or 50;

    private static Dictionary<string, HashSet<string>> Read()
    {
        using StreamReader table = new(typeof(GameActions).Assembly.GetManifestResourceStream("events.columns")!);
        return new EventCatalogue(table.ReadToEnd()).Variables();
    }
}
