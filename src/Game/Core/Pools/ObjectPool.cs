using System;
using System.Collections.Generic;
using System.Diagnostics;
using Engine;

namespace Game;

/// <summary>
/// Copies of one template, made ahead and used again, for whatever comes and goes many times a minute. Those at rest are
/// inactive children of the pool.
/// </summary>
public sealed class ObjectPool : Component
{
    /// <summary>How much of a frame a warm-up may take.</summary>
    private static readonly TimeSpan Budget = TimeSpan.FromMilliseconds(10);

    private readonly List<PooledObject> copies = [];

    [Content]
    private SceneObject? prefab;

    private bool wasPrefabLoaded;

    /// <summary>Areas of the game that use it, so that their pools can come and go together.</summary>
    public List<string> Categories = [];

    /// <summary>Fills up while the game starts.</summary>
    public bool InitializeOnLoad = true;

    /// <summary>Where the template comes from when none is set.</summary>
    public AssetByGuidBundleReference? AssetReference;

    /// <summary>How many copies are made ahead. The pool grows when more are wanted at the same time.</summary>
    public int startSize = 1;

    public int Size => copies.Count;

    /// <summary>How many are in use.</summary>
    public int ActiveCount { get; internal set; }

    public float LoadPercent => Initialized() ? 1 : (float)Size / startSize;

    public SceneObject? Prefab => prefab;

    public bool Initialized() => Size >= startSize;

    /// <summary>Fills up at once.</summary>
    public void Initialize()
    {
        if (!HasPrefab())
            return;
        while (!Initialized())
            Add();
    }

    /// <summary>Fills up over as many frames as it takes.</summary>
    /// <param name="pausePredicate">Holds it up while something else needs the time.</param>
    public IEnumerator<Wait> MultiFrameInitialize(Func<bool>? pausePredicate = null)
    {
        if (prefab == null && AssetReference.IsValid() && ContentAssistant.main is var content && content != null)
        {
            var isAnswered = false;
            content.LoadResourceAsync<SceneObject>(AssetReference, template =>
            {
                prefab = template;
                wasPrefabLoaded = isAnswered = true;
            });
            yield return Wait.Until(() => isAnswered);
        }

        if (!HasPrefab())
            yield break;
        for (var start = Stopwatch.GetTimestamp(); !Initialized(); Add())
        {
            while (pausePredicate?.Invoke() == true || Stopwatch.GetElapsedTime(start) >= Budget)
            {
                yield return Wait.Frame;
                start = Stopwatch.GetTimestamp();
            }
        }
    }

    /// <summary>Hands out a copy, which stands below the pool until somebody moves it. None without a template.</summary>
    public SceneObject? Retrieve()
    {
        Initialize();
        var copy = copies.Find(static candidate => candidate != null && !candidate.Active);
        if (copy == null)
        {
            if (prefab == null)
                return null;
            copy = Add();
        }

        ActiveCount++;
        copy.Retrieve();
        return copy.SceneObject;
    }

    /// <summary>Ends all copies but those in use, and forgets a template that it has loaded itself.</summary>
    public void TearDown()
    {
        // A warm-up would begin again.
        StopRoutines();

        // A list of its own, because those that end are forgotten on the way.
        foreach (var copy in copies.ToArray())
            copy.Release();
        copies.Clear();
        ActiveCount = 0;
        if (wasPrefabLoaded)
            prefab = null;
    }

    /// <summary>Gives a template to a pool that has none; false when it has one already.</summary>
    internal bool Accept(SceneObject template)
    {
        if (prefab != null)
            return false;
        prefab = template;
        return true;
    }

    internal void Forget(PooledObject copy)
    {
        if (copies.Remove(copy) && copy.Active)
            ActiveCount--;
    }

    private bool HasPrefab()
    {
        if (prefab == null && AssetReference.IsValid() && ContentAssistant.main != null)
        {
            prefab = ContentAssistant.main.LoadResource<SceneObject>(AssetReference);
            wasPrefabLoaded = true;
        }

        if (prefab == null)
            EngineLog.Error("Failed to load: " + Name, this);
        return prefab != null;
    }

    private PooledObject Add()
    {
        var copy = Instantiate(prefab!, Transform).GetOrAddComponent<PooledObject>();
        copies.Add(copy);
        copy.Initialize(this);
        return copy;
    }
}
