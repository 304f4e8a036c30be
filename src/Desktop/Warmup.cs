using System.Runtime;

namespace Desktop;

/// <summary>
/// The build compiles nearly all code to machine code. The rest, such as some queries over .NET's own types, is compiled in the first run,
/// which keeps a list of it. The next start compiles that list on another core, before a frame needs it.
/// </summary>
internal static class Warmup
{
    public static void Begin(string folder)
    {
        ProfileOptimization.SetProfileRoot(folder);
        ProfileOptimization.StartProfile("compiled");
    }
}
