using System;

namespace Rpc;

/// <summary>A call named a service or a method that nobody here serves.</summary>
public class DispatcherException : Exception
{
    public DispatcherException()
    {
    }

    public DispatcherException(string message) : base(message)
    {
    }

    public DispatcherException(string message, Exception inner) : base(message, inner)
    {
    }
}
