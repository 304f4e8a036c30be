/*
 * Holds what the two boxes on sale cost in cherries and finds the entry by box type; a type other
 * than Bitty or Fancy throws.
 */
using System;
using Game;

namespace GH;

/// <summary>What cherries buy.</summary>
public partial class Config
{
    public PrizeBoxData bittyBox = new();
    public PrizeBoxData fancyBox = new();

    public PrizeBoxData GetPrizeBoxData(PrizeBox.Type type) => type switch
    {
        PrizeBox.Type.Bitty => bittyBox,
        PrizeBox.Type.Fancy => fancyBox,
        _ => throw new ArgumentOutOfRangeException(nameof(type), type, "The boxes of a season are not sold."),
    };
}

public class PrizeBoxData
{
    /// <summary>In cherries.</summary>
    public int price;
}
