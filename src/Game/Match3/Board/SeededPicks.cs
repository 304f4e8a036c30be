using System.Collections.Generic;
using Game;

namespace Tessary.Utils;

/// <summary>Picks that come out the same again when the session's chance does.</summary>
public static partial class Utils
{
    public static T? GetRandomSeeded<T>(IReadOnlyCollection<T>? collection) =>
        collection == null ? default : ElementAt(collection, SessionAssistant.rnd.Next(0, collection.Count));
}
