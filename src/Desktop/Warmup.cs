using System.IO;
using System.Runtime;

namespace Desktop;

/// <summary>
/// The build compiles all but what the framework makes of our own types, such as their lists and queries. The runtime notes what
/// a run has compiled, and the next start does that on another core, ahead of the frames that need it.
/// </summary>
internal static class Warmup
{
    public static void Begin(string folder)
    {
        Directory.CreateDirectory(folder);
        ProfileOptimization.SetProfileRoot(folder);
        ProfileOptimization.StartProfile("compiled");
    }
}
