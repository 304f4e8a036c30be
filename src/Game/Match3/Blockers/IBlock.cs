using System;
using System.Collections.Generic;
using Engine;
using SharedCore;

namespace Game;

/// <summary>Something in one of a cell's layers that stands in the player's way until it has been hit often enough.</summary>
public abstract class IBlock : Component
{
    /// <summary>Carries the blocker and how many levels it lost.</summary>
    public static readonly EventKey<IBlock, int> IBlockDamagedEvent = new("IBlockDamagedEvent");

    private int _level;

    [Runtime]
    public Slot slot;

    /// <summary>It is in the middle of an animation of its own.</summary>
    [Runtime]
    public bool busy;

    /// <summary>The name of the kind, as levels write it.</summary>
    [Runtime]
    public string BlockName = "";

    [Runtime]
    public bool IsCrushedThisTurn;

    /// <summary>How much it still holds out.</summary>
    [Runtime]
    public int Level
    {
        get => _level;
        set
        {
            if (value < _level)
                IBlockDamagedEvent.Broadcast(this, Math.Clamp(_level - value, 0, _level + 1));
            _level = value;
        }
    }

    /// <summary>A bean that goes here becomes a sprout.</summary>
    public virtual bool GrowsBeans => false;

    /// <summary>Takes what the level says about it.</summary>
    public virtual void Configure(SlotSettings settings) { }

    /// <summary>It stands in its cell, with its settings from the level.</summary>
    public abstract void Initialize();

    /// <summary>The whole board stands.</summary>
    public virtual void OnBoardBuilt() { }

    /// <summary>Grows, lands or wakes between two turns; gives the seconds that it takes.</summary>
    public virtual float OnNewTurn() => 0;

    /// <param name="isArrowShot">An arrow flies past, instead of a match beside it.</param>
    public abstract bool CanBeCrushedByNearSlot(bool isArrowShot);

    /// <summary>What a hit does to it.</summary>
    /// <param name="chips">The pieces of the match that hit it, if it was one.</param>
    public abstract IEnumerator<Wait> BlockCrushRoutine(List<Chip>? chips, bool force);

    public abstract bool CanBeCrushedByCaptureBombBlast();

    /// <summary>Pieces can be in the cell; otherwise it is a wall for them.</summary>
    public abstract bool CanItContainChip();

    /// <summary>After it was hit together with the piece in its cell: whether the piece is hit as well.</summary>
    public abstract bool ShouldContinueChipDestroy();

    public abstract bool ShouldBlockSwap();

    public abstract int GetLevels();

    /// <summary>See <see cref="BlockPriority"/>.</summary>
    public abstract int GetPriority();

    /// <summary>The smaller comes first; -1 never.</summary>
    public abstract int GetCharmStarTargetPriority();

    public abstract bool CanBeTargetOfBoost(Boost.Type boost);

    public abstract bool CanBeCrushedMoreThanOnceSameTurn();

    public abstract bool CanBeCrushedByEnchant();

    /// <summary>Hits the blocker; most kinds take only one hit a turn.</summary>
    public virtual void BlockCrush(List<Chip>? chips, bool force)
    {
        if (CanBeCrushedMoreThanOnceSameTurn() || CrushCheck())
            StartRoutine(BlockCrushRoutine(chips, force));
    }

    public void BlockEnchant(bool force)
    {
        if (CanBeCrushedByEnchant() && (CanBeCrushedMoreThanOnceSameTurn() || CrushCheck()))
            StartRoutine(BlockCrushRoutine(null, force));
    }

    public bool CrushCheck()
    {
        if (IsCrushedThisTurn)
            return false;
        return IsCrushedThisTurn = true;
    }

    /// <summary>The hit did not count after all.</summary>
    public void DidntCrushThisTurn() => IsCrushedThisTurn = false;

    protected override void OnFrame()
    {
        if (IsCrushedThisTurn && SessionAssistant.busyCount == 0)
            IsCrushedThisTurn = false;
    }
}

/// <summary>When several blockers are hit at once, the higher goes first.</summary>
public static class BlockPriority
{
    public const int Highest = 5;
    public const int Goo = 4;
    public const int MagicCarpet = 2;
    public const int Mirror = 2;
    public const int Chest = 2;
    public const int CrystalBall = 2;
    public const int Dragon = 2;
    public const int FlowerBed = 2;
    public const int Obstacle = 2;
    public const int Runestone = 2;
    public const int SEGF = 2;
    public const int Torch = 2;
    public const int Net = 2;
    public const int Multiplier = 2;
    public const int Jar = 1;
    public const int BeanPlot = 0;
    public const int BubblePool = 0;
    public const int Lowest = 0;
}
