using System.Collections.Generic;

namespace Bench;

internal static class Timings
{
    /// <param name="times">In milliseconds.</param>
    public static string Describe(List<double> times)
    {
        times.Sort();
        return $"median {At(50):F3} ms, 95 % {At(95):F3} ms, 99 % {At(99):F3} ms, worst {times[^1]:F3} ms";

        double At(int percent) => times[times.Count * percent / 100];
    }
}
