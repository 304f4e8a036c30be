using System;
using System.Security.Cryptography;
using System.Text;

namespace Engine;

/// <summary>Something that was loaded and is shared: a texture, a sound, a template, a table of values.</summary>
public abstract class Asset : EngineObject
{
    private readonly MainThread? home = World.IsRunning ? World.Current.MainThread : null;

    /// <summary>Garbage is found by a thread of its own, but what the asset holds is freed where everything else happens.</summary>
    ~Asset()
    {
        home?.Post(_ => Release(), null);
    }

    /// <summary>The path it was loaded by, without folder of its kind and extension; empty when made at run time.</summary>
    public string Path { get; internal set; } = "";

    /// <summary>Frees what the asset holds outside managed memory. It reads as null from then on.</summary>
    internal void Release()
    {
        if (IsDestroyed)
            return;
        OnUnloaded();
        Abandon();
    }

    /// <summary>Lets it go without the hook, as one that was never in use.</summary>
    internal void Abandon()
    {
        IsDestroyed = true;
        GC.SuppressFinalize(this);
    }

    /// <summary>Members are filled in and everything it refers to is there.</summary>
    protected internal virtual void OnLoaded() { }

    protected internal virtual void OnUnloaded() { }
}

/// <summary>Values that designers write once and many objects share. Derive one class per kind of table.</summary>
public abstract class DataAsset : Asset
{
    /// <summary>
    /// Tells one table from all others, in every run. It follows from the path; content that moves a table and wants to
    /// keep its identity writes an `id`.
    /// </summary>
    [Content] public Guid Id { get; internal set; }

    internal void Identify() => Id = new Guid(SHA256.HashData(Encoding.UTF8.GetBytes(Path.ToLowerInvariant())).AsSpan(0, 16));
}
