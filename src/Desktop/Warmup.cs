using System.Runtime;

namespace Desktop;

/// <summary>
/// The build compiles nearly everything. The rest, such as some queries over the framework's own types, waits for the first run:
/// the runtime notes what that has compiled, and the next start does it on another core, ahead of the frames that need it.
/// </summary>
internal static class Warmup
{
    public static void Begin(string folder)
    {
        ProfileOptimization.SetProfileRoot(folder);
        ProfileOptimization.StartProfile("compiled");
    }
}
