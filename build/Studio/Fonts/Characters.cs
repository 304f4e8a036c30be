using System.Collections.Generic;
using System.Linq;

namespace Studio.Fonts;

/// <summary>What the game can write, as far as a font has it.</summary>
internal static class Characters
{
    private static readonly (int First, int Last)[] InOurTexts =
    [
        (0x0020, 0x007E), (0x00A0, 0x00AC), (0x00AE, 0x00FF), // Latin
        (0x0400, 0x045F), (0x0490, 0x0491), // Cyrillic
        (0x2000, 0x200B), (0x2010, 0x205E), (0x2070, 0x209C), // Punctuation, small digits
        (0x20A0, 0x20C1), // Currencies
        (0x2116, 0x2122),
        (0x2190, 0x2199), // Arrows
        (0x2202, 0x2265), (0x25A0, 0x25CF), // Signs
    ];

    private static readonly (int First, int Last)[] InNames =
    [
        (0x0100, 0x024F), (0x1E00, 0x1EFF), // Latin with all its marks, Vietnamese too
        (0x02C6, 0x02DD),
        (0x0384, 0x03CE), // Greek
        (0x0460, 0x0482), (0x048A, 0x048F), (0x0492, 0x0513), // Cyrillic of other languages
    ];

    /// <summary>For texts of every size.</summary>
    public static IEnumerable<int> Ours => Of(InOurTexts);

    /// <summary>Only names of players bring these, which are written small.</summary>
    public static IEnumerable<int> Foreign => Of(InNames);

    private static IEnumerable<int> Of((int First, int Last)[] ranges) => ranges.SelectMany(range => Enumerable.Range(range.First, range.Last - range.First + 1));
}
