namespace Game;

/// <summary>The boxes that cherries buy, and those that end a season.</summary>
public static class PrizeBox
{
    public enum Type
    {
        Bitty,
        Fancy,
        SE,
        SE3Star,
    }

    public enum PrizeBoxSource
    {
        QuestDialog = 1,
        CherryShop,
    }

    /// <summary>An opened box, for statistics. 0 stands for none of that kind.</summary>
    public readonly record struct EventData(
        int prizeBoxType, int currencyChange, int cherryChange, int livesChange, int igbRewardCode, int pgbRewardCode);
}
