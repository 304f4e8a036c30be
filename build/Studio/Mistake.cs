using System;

namespace Studio;

/// <summary>Something that its maker has to mend. The message has the form that build tools turn into a link to the place.</summary>
internal sealed class Mistake(string file, int line, int column, string text)
    : Exception($"{file}({line},{column}): error CONTENT: {text}")
{
    public Mistake(string file, string text) : this(file, 1, 1, text) { }
}
