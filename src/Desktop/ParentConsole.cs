using System;
using System.IO;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>Windows gives a program with a window no console. Whoever starts it from one can read there what it says all the same.</summary>
internal static partial class ParentConsole
{
    private const int Parent = -1;

    /// <summary>Call it before anything is written. What is led into a file or to another program stays there.</summary>
    public static void Attach()
    {
        if (OperatingSystem.IsWindows() && Console.OpenStandardError() == Stream.Null)
            _ = AttachConsole(Parent);
    }

    [LibraryImport("kernel32.dll")]
    private static partial int AttachConsole(int process);
}
