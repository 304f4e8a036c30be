using Game;

namespace SharedCore;

/// <summary>For features that lift their own caps. Without the ad service nothing happens.</summary>
public static class AdServiceHelper
{
    public static void ResetAllAdCaping(bool cool, bool watched) => Reset(Enum.GetValues<AdSource>(), cool, watched);

    public static void ResetCapping(AdSource adSource, bool cool, bool watched) => Reset([adSource], cool, watched);

    public static void ResetCherryTreeAdCaping() => ResetCapping(AdSource.cherry_tree, cool: true, watched: true);

    public static void ResetLevelSelectedAdCaping() => ResetCapping(AdSource.level_start, cool: true, watched: true);

    public static void ResetCoolDown_OOL() => ResetCapping(AdSource.out_of_lives, cool: true, watched: false);

    public static int getWatchCount_OOL() => AdService.HasInstance() ? AdService.Instance.GetCapInfo(AdSource.out_of_lives).NumberOfViews : -1;

    public static void setWatchCount_OOL(int num)
    {
        if (AdService.HasInstance())
            AdService.Instance.GetCapInfo(AdSource.out_of_lives).NumberOfViews = num;
    }

    public static void LogAllAdStatus()
    {
        if (!AdService.HasInstance())
            return;
        var ads = AdService.Instance;
        foreach (var place in Enum.GetValues<AdSource>())
            Log.Message($"{place}: {ads.GetCapInfo(place).NumberOfViews} of {ads.GetMaxViewsPerDay(place)}, {ads.GeWatchAnotherLimitPerDay(place)} more in a row");
    }

    private static void Reset(AdSource[] placements, bool cool, bool watched)
    {
        if (!AdService.HasInstance())
            return;
        foreach (var placement in placements)
            AdService.Instance.GetCapInfo(placement).Reset(cool, watched);
        AdService.Instance.SaveAdCappingInfoState();
    }
}
