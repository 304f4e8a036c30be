using System;
using System.Collections.Generic;
using System.IO;
using Engine;

namespace Game;

/// <summary>
/// The way to the player's profile. Until the game services stand behind it, the profile lives in a file on this machine.
/// </summary>
public sealed partial class ApiManager : MonoSingleton<ApiManager>
{
    public const int MaxLives = 5;

    public const int NextLifeInSeconds = 1800;

    private static readonly TimeSpan TimePerLife = TimeSpan.FromSeconds(NextLifeInSeconds);

    private ProfileFile? profile;
    private bool isSaveQueued;

    public UserData UserData => Profile.Data;

    /// <summary>The highest level that the player may play.</summary>
    [Runtime]
    public int CurrentLevel
    {
        get => UserData.CurrentLevel;
        set => UserData.CurrentLevel = value;
    }

    /// <summary>The number under which an event shows its level; -1 for the level's own.</summary>
    [Runtime]
    public int CurrentLevelUiOverride { get; set; } = -1;

    [Runtime]
    public int CurrencyBalance
    {
        get => UserData.Gold;
        set
        {
            UserData.Gold = value;
            ItemCounter.RefreshGold();
        }
    }

    [Runtime]
    public int CherryBalance
    {
        get => UserData.Cherries;
        set
        {
            UserData.Cherries = value;
            ItemCounter.RefreshCherry();
        }
    }

    public int Lives
    {
        get
        {
            Refill();
            return UserData.Lives;
        }
    }

    /// <summary>Until the next life is there; nothing while the player has them all.</summary>
    public TimeSpan TimeToNextLife =>
        Lives >= MaxLives ? TimeSpan.Zero : UserData.LivesCountedAt + TimePerLife - WallClock.UtcNow;

    private ProfileFile Profile => profile ??= new(Path.Combine(World.Current.Platform.DataFolder, "profile.json"));

    public void ConsumeLife()
    {
        var lives = Lives;
        if (lives == 0)
            return;
        if (lives >= MaxLives)
            UserData.LivesCountedAt = WallClock.UtcNow;
        UserData.Lives = lives - 1;
        ItemCounter.RefreshLife();
    }

    /// <summary>A gift may go beyond what would refill by itself.</summary>
    public void GainLife(int count)
    {
        UserData.Lives = Lives + count;
        ItemCounter.RefreshLife();
    }

    public static bool IsLifeMaxedOut() => HasInstance() && Instance.Lives >= MaxLives;

    public void RefillLives() => GainLife(Math.Max(0, MaxLives - Lives));

    public int GetItemQuantity(string itemId) => UserData.Items.GetValueOrDefault(itemId);

    /// <summary>The player has had it at some time, even if none is left.</summary>
    public bool IsItemExists(string itemId) => UserData.Items.ContainsKey(itemId);

    public void SetItemQuantity(string itemId, int quantity) => UserData.Items[itemId] = quantity;

    public void IncreaseItemQuantity(string itemId, int count) => SetItemQuantity(itemId, GetItemQuantity(itemId) + count);

    public void DecreaseItemQuantity(string itemId, int count)
    {
        IncreaseItemQuantity(itemId, -count);
        SaveLocal(waitForEndOfFrame: true);
    }

    public void Save()
    {
        isSaveQueued = false;
        Profile.Save();
    }

    /// <summary>Saves now, or once for all who ask in this frame.</summary>
    public void SaveLocal(bool waitForEndOfFrame = false, float waitToSave = 0)
    {
        if (!waitForEndOfFrame && waitToSave <= 0)
        {
            Save();
            return;
        }

        if (isSaveQueued)
            return;
        isSaveQueued = true;
        StartRoutine(SaveLater(waitToSave));
    }

    private IEnumerator<Wait> SaveLater(float delay)
    {
        yield return delay > 0 ? Wait.Seconds(delay) : Wait.EndOfFrame;
        Save();
    }

    private void Refill()
    {
        var data = UserData;
        if (data.Lives >= MaxLives)
            return;
        var refilled = (int)Math.Min((WallClock.UtcNow - data.LivesCountedAt) / TimePerLife, MaxLives - data.Lives);
        if (refilled <= 0)
            return;
        data.Lives += refilled;
        data.LivesCountedAt += refilled * TimePerLife;
    }
}
