using System.Linq;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Threading;
using Engine;
using Game;

namespace Desktop;

/// <summary>
/// Code is compiled when it first runs, which held the first match of every session up for three frames. Another core does
/// that ahead of time, while the first level comes in.
/// </summary>
internal static class Warmup
{
    private const BindingFlags Own =
        BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static;

    public static void Begin() => new Thread(Compile) { Name = nameof(Warmup), IsBackground = true }.Start();

    private static void Compile()
    {
        var methods = new[] { typeof(World), typeof(Glimmerhold) }
            .SelectMany(static layer => layer.Assembly.GetTypes())
            .SelectMany(static type => type.GetMethods(Own).Concat<MethodBase>(type.GetConstructors(Own)))
            .Where(static method => !method.ContainsGenericParameters && method.GetMethodBody() != null);
        foreach (var method in methods)
        {
            // Without an address of its own a virtual method is passed over, and every routine is one.
            _ = method.MethodHandle.GetFunctionPointer();
            RuntimeHelpers.PrepareMethod(method.MethodHandle);
        }
    }
}
