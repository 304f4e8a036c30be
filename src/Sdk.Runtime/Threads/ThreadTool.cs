using System;
using System.Threading;
using System.Threading.Tasks;
using Engine;

namespace Vandrel.KZ.Tools.Threading;

/// <summary>Work beside the main thread. What fails there is reported, and the program goes on.</summary>
public static class ThreadTool
{
    /// <summary>For work that takes long or waits for others.</summary>
    public static void StartThread(Action action) => new Thread(() => Guard(action)) { IsBackground = true }.Start();

    public static void StartPoolThread(Action action) => Task.Run(() => Guard(action));

    private static void Guard(Action action)
    {
        try
        {
            action();
        }
        catch (Exception exception)
        {
            EngineLog.Exception(exception);
        }
    }
}
