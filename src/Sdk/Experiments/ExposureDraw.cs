using System;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.Bundles;

/// <summary>The lot that decides who takes part. A player must draw the same on every device and in every version, so none of this may change.</summary>
public static class ExposureDraw
{
    /// <param name="subject">What is drawn for.</param>
    /// <param name="userId">For nobody in particular, it is left to chance.</param>
    public static float For(string subject, Guid userId) => userId == Guid.Empty ? RandomUtils.Float() : RandomUtils.FloatWithSeed(Hash($"{subject}:{userId:D}"));

    public static int Hash(string text)
    {
        var (even, odd) = (5381, 5381);
        for (var i = 0; i < text.Length; i += 2)
        {
            even = (even * 33) ^ text[i];
            if (i + 1 < text.Length)
                odd = (odd * 33) ^ text[i + 1];
        }

        return even + (odd * 1566083941);
    }
}
