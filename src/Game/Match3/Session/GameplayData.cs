using System;
using System.Collections.Generic;
using System.Linq;

namespace Game;

public enum LevelCompletionState
{
    NotCompleted,
    CompletedOnCurrentGame,
    CompletedPriorToCurrentGame,
}

/// <summary>What is remembered of the current attempt, for those who tell others about it.</summary>
public class GameplayData
{
    private static GameplayData? _instance;

    private GameplayData()
    {
        IBlock.IBlockDamagedEvent.AddListener(ReactToBlockDamaged);
    }

    public static GameplayData Instance => _instance ??= new GameplayData();

    public int LevelId { get; private set; } = -1;

    /// <summary>New for each attempt.</summary>
    public Guid MostRecentLevelAttemptId { get; private set; }

    public LevelCompletionState LevelCompletionState { get; set; }

    /// <summary>Stars that the player had on the level before.</summary>
    public int AlreadyEarnedStarCount { get; set; }

    /// <summary>Kept until the next attempt has ended.</summary>
    public int EarnedStarCount { get; set; }

    public bool LevelPassed { get; set; }

    public int TakenMovesCount { get; set; }

    public int RemainingMovesCount { get; set; }

    public int Score { get; set; }

    /// <summary>The player has won the level before, and never with such a score.</summary>
    public bool IsRecord { get; set; }

    public int BonusBarFillCount { get; set; }

    public int ExtraMovesPurchasedCount { get; set; }

    /// <summary>In the order in which the level's targets are shown.</summary>
    public IReadOnlyList<TargetProgress> Targets { get; private set; } = [];

    public void Begin(LevelProfile level)
    {
        LevelId = level.level;
        MostRecentLevelAttemptId = Guid.NewGuid();
        LevelCompletionState = level.level < ApiManager.CurrentLevel
            ? LevelCompletionState.CompletedPriorToCurrentGame
            : LevelCompletionState.NotCompleted;
        LevelPassed = IsRecord = false;
        AlreadyEarnedStarCount = ApiManager.UserData.GetStarCount(level.level);
        TakenMovesCount = RemainingMovesCount = Score = BonusBarFillCount = ExtraMovesPurchasedCount = 0;
        Targets = level.GetCollectionTargets().ConvertAll(target => new TargetProgress(target, level));
    }

    public void CountTargets(SessionAssistant session)
    {
        foreach (var target in Targets)
            target.Count(session.GetCollectionCount(target.Type));
    }

    private void ReactToBlockDamaged(IBlock block, int damage)
    {
        var hit = Targets.FirstOrDefault(target => target.IsBlock && block.BlockName.Contains(target.Type.ToString()));
        if (hit != null)
            hit.Hit(damage);
    }
}

/// <summary>How far one of a level's targets has come; for blockers also in hits, which say more than whole ones.</summary>
public class TargetProgress
{
    public TargetProgress(CollectionTargetData target, LevelProfile level)
    {
        Type = target.type;
        Goal = target.count;
        IsBlock = Type is CollectionType.Chest or CollectionType.Torch or CollectionType.RainbowJar or CollectionType.HoneyJar
            or CollectionType.CrystalBall or CollectionType.Mirror or CollectionType.Runestone or CollectionType.MagicCarpet;
        HitsNeeded = Type switch
        {
            CollectionType.Torch => Goal,
            CollectionType.MagicCarpet => 2 * Goal,
            _ when IsBlock => level.slots.Where(slot => slot.block_level > 0 && slot.block_type.Contains(Type.ToString())).Sum(Hits),
            _ => Goal,
        };
    }

    public CollectionType Type { get; }

    public int Goal { get; }

    public int Collected { get; private set; }

    public bool IsBlock { get; }

    public int HitsNeeded { get; }

    /// <summary>What is no blocker goes at the first.</summary>
    public int HitsTaken { get; private set; }

    internal void Count(int collected)
    {
        Collected = collected;
        if (!IsBlock)
            HitsTaken = collected;
    }

    internal void Hit(int damage) => HitsTaken += damage;

    private int Hits(SlotSettings slot) => Type switch
    {
        CollectionType.Runestone => 3 - slot.block_level,
        CollectionType.Mirror => slot.block_level + 2,
        _ => slot.block_level + 1,
    };
}
