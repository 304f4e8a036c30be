using System;
using System.Collections.Generic;
using System.IO;
using Engine;
using SharedCore;

namespace Game;

/// <summary>
/// The way to the player's profile. Until the game services stand behind it, the profile lives in a file on this machine.
/// </summary>
public static partial class ApiManager
{
    private const int MostLives = 5;

    private static readonly TimeSpan TimePerLife = TimeSpan.FromSeconds(1800);

    private static World? owner;
    private static ProfileFile? profile;
    private static bool isSaveQueued;

    public static UserData UserData => Profile.Data;

    /// <summary>The highest level that the player may play.</summary>
    public static int CurrentLevel
    {
        get => UserData.CurrentLevel;
        set => UserData.CurrentLevel = value;
    }

    /// <summary>The number under which an event shows its level; -1 for the level's own.</summary>
    public static int CurrentLevelUiOverride { get; set; } = -1;

    public static int CurrencyBalance
    {
        get => UserData.Gold;
        set
        {
            UserData.Gold = value;
            ItemCounter.RefreshGold();
        }
    }

    public static int CherryBalance
    {
        get => UserData.Cherries;
        set
        {
            UserData.Cherries = value;
            ItemCounter.RefreshCherry();
        }
    }

    public static int Lives
    {
        get
        {
            Refill();
            return UserData.Lives;
        }
    }

    /// <summary>Until the next life is there; nothing while the player has them all.</summary>
    public static TimeSpan TimeToNextLife =>
        Lives >= MostLives ? TimeSpan.Zero : UserData.LivesCountedAt + TimePerLife - WallClock.UtcNow;

    private static ProfileFile Profile
    {
        get
        {
            // Each run of a world reads what the one before has saved.
            if (profile == null || !ReferenceEquals(owner, World.Current))
                (owner, profile, isSaveQueued) = (World.Current, new(Path.Combine(World.Current.Platform.DataFolder, "profile.json")), false);
            return profile;
        }
    }

    public static void ConsumeLife()
    {
        var lives = Lives;
        if (lives == 0)
            return;
        if (lives >= MostLives)
            UserData.LivesCountedAt = WallClock.UtcNow;
        UserData.Lives = lives - 1;
        ItemCounter.RefreshLife();
    }

    /// <summary>A gift may go beyond what would refill by itself.</summary>
    public static void GainLife(int count)
    {
        UserData.Lives = Lives + count;
        ItemCounter.RefreshLife();
    }

    public static bool IsLifeMaxedOut() => Lives >= MostLives;

    public static void RefillLives() => GainLife(Math.Max(0, MostLives - Lives));

    public static int GetItemQuantity(string itemId) => UserData.Items.GetValueOrDefault(itemId);

    /// <summary>The player has had it at some time, even if none is left.</summary>
    public static bool IsItemExists(string itemId) => UserData.Items.ContainsKey(itemId);

    public static void SetItemQuantity(string itemId, int quantity) => UserData.Items[itemId] = quantity;

    public static void IncreaseItemQuantity(string itemId, int count) => SetItemQuantity(itemId, GetItemQuantity(itemId) + count);

    public static void DecreaseItemQuantity(string itemId, int count)
    {
        IncreaseItemQuantity(itemId, -count);
        SaveLocal(waitForEndOfFrame: true);
    }

    public static void Save()
    {
        isSaveQueued = false;
        Profile.Save();
    }

    /// <summary>Saves now, or once for all who ask in this frame.</summary>
    public static void SaveLocal(bool waitForEndOfFrame = false, float waitToSave = 0)
    {
        if (!waitForEndOfFrame && waitToSave <= 0)
        {
            Save();
            return;
        }

        if (isSaveQueued)
            return;
        isSaveQueued = true;
        CoroutineExecutor.Instance.StartRoutine(SaveLater(waitToSave));
    }

    private static IEnumerator<Wait> SaveLater(float delay)
    {
        yield return delay > 0 ? Wait.Seconds(delay) : Wait.EndOfFrame;
        Save();
    }

    private static void Refill()
    {
        var data = UserData;
        if (data.Lives >= MostLives)
            return;
        var refilled = (int)Math.Min((WallClock.UtcNow - data.LivesCountedAt) / TimePerLife, MostLives - data.Lives);
        if (refilled <= 0)
            return;
        data.Lives += refilled;
        data.LivesCountedAt += refilled * TimePerLife;
    }
}
