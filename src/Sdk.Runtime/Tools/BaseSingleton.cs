using System;

namespace Vandrel.KZ.Tools;

/// <summary>One instance for the whole program, created on first use.</summary>
public abstract class BaseSingleton<T> where T : new()
{
    private static readonly Lazy<T> Lazy = new(() => new T());

    public static T Instance => Lazy.Value;
}
