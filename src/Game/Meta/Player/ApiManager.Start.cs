/*
 * Holds back code that needs the player until the game's main object exists, then announces the
 * start once. The routine polls each frame, sets IsInit and only then raises OnInitialized, so
 * handlers already find the flag true. Late subscribers are not called, so check IsInit before
 * subscribing. Flags and events are static and outlive the instance, which is why its destruction
 * resets them.
 */
using System;
using System.Collections.Generic;
using Engine;
using SharedCore;

namespace Game;

/// <summary>The start, which the rest of the game waits for.</summary>
public sealed partial class ApiManager
{
    /// <summary>Whether the update is forced.</summary>
    public static readonly EventKey<bool> OnUpdateGameVersion = new("OnUpdateGameVersion");
    public static readonly EventKey OnUpdateGameVersionDone = new("OnUpdateGameVersionDone");
    public static readonly EventKey OnConfigUpdated = new("ApiManager.OnConfigUpdated");
    public static readonly EventKey OnConfigMutationsUpdated = new("ApiManager.OnConfigMutationsUpdated");
    public static readonly EventKey OnPreparingConfigDownloaded = new("ApiManager.OnPreparingConfigDownloaded");

    public static event Action? OnInitialized;

    public static event Action? OnLivesUpdated;

    public static bool IsInit { get; private set; }

    public static bool IsLoggedIn => IsInit;

    public static bool IsFramesAfterInit => IsInit;

    public static bool IsReadyToUse => IsInit;

    public static bool IsShowingAppUpdate { get; set; }

    public static string? VNID => null;

    [Runtime]
    public int ScrollBalance { get; set; }

    [Runtime]
    public bool HaveSeenFBCallout { get; set; }

    public static bool CheckConfigUpdates(bool withExperiments = true)
    {
        // Goes out on every call, whatever withExperiments says and although the result is false.
        OnConfigMutationsUpdated.Broadcast();
        return false;
    }

    public void SoftInit() => OnLivesUpdated?.Invoke();

    /// <summary>
    /// Drops the fraction: 90.7 seconds give 90, and the last second before a life gives 0.
    /// </summary>
    public int NextLifeInCalculated() => (int)TimeToNextLife.TotalSeconds;

    /// <summary>
    /// Reading Lives first credits those already due. -1 means full, which keeps it apart from 0, a
    /// life about to arrive.
    /// </summary>
    public int GetSecondsForTimer() => Lives >= MaxLives ? -1 : NextLifeInCalculated();

    public int GetSecondsForNextLifeStatusChange() => GetSecondsForTimer();

    public int GetTimeUntilUnlimitedLivesFinishUnix() => int.MinValue;

    public bool UnlimitedLivesActive() => false;

    public bool UnlimitedLivesActiveFast() => false;

    protected override IEnumerator<Wait> OnStartedRoutine()
    {
        while (!Glimmerhold.HasInstance())
            yield return Wait.Frame;
        IsInit = true;
        OnInitialized?.Invoke();
    }

    protected override void OnDestroyed()
    {
        IsInit = IsShowingAppUpdate = false;
        // Otherwise old handlers would stay referenced and run at the next start; listeners must
        // subscribe again.
        OnInitialized = OnLivesUpdated = null;
    }

    public static class Events
    {
        public static readonly EventKey OnUnlimitedLivesEnded = new("ApiManager.OnUnlimitedLivesEnded");
        public static readonly EventKey OnUnlimitedLivesSet = new("ApiManager.OnUnlimitedLivesSet");
        public static readonly EventKey RequestUpdateTraitValues = new("ApiManager.RequestUpdateTraitValues");
        public static readonly EventKey OnCherryAmountChanged = new("ApiManager.OnCherryAmountChanged");
        public static readonly EventKey OnGoldAmountChanged = new("ApiManager.OnGoldAmountChanged");
    }
}
