using System;
using Engine;

namespace Studio;

/// <summary>Something that its maker has to mend. The message has the form that build tools turn into a link to the place.</summary>
internal sealed class Mistake(string file, int line, int column, string text)
    : Exception($"{file}({line},{column}): error CONTENT: {text}")
{
    public Mistake(string file, string text) : this(file, 1, 1, text) { }

    /// <summary>Gives what was wrong in a text its form.</summary>
    public static T In<T>(Func<T> read)
    {
        try
        {
            return read();
        }
        catch (ContentException fault)
        {
            int colon = fault.Place.LastIndexOf(':');
            throw new Mistake(fault.Place[..colon], int.Parse(fault.Place[(colon + 1)..]), 1, fault.Message[(fault.Place.Length + 2)..]);
        }
    }
}
