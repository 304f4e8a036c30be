using System;
using System.Collections.Generic;
using System.Linq;
using Engine;

namespace Game;

/// <summary>The one place where a reward becomes the player's own, and the way to the screens that show rewards.</summary>
public sealed class RewardAssistant : MonoService<RewardAssistant>
{
    public string PostfixTimeBasedRewardMinutes = "m";

    public string PostfixTimeBasedRewardHours = "h";

    public string AmountPrefix = "x";

    /// <summary>When the reward screen hands over what it shows.</summary>
    public enum RewardMoment
    {
        RewardOnScreenShow,
        RewardOnButtonClick,

        /// <summary>The player has it already.</summary>
        DontReward,
    }

    public void GrantReward(IEnumerable<RewardData> rewards, bool isSaveToProfile)
    {
        foreach (var reward in rewards)
            GrantReward(reward, isSaveToProfile: false);
        if (isSaveToProfile)
            ApiManager.Instance.SaveLocal(waitForEndOfFrame: true);
    }

    public void GrantReward(RewardData reward, bool isSaveToProfile)
    {
        if (reward.Type == RewardType.gold)
            ApiManager.Instance.CurrencyBalance += reward.Amount;
        else if (reward.Type == RewardType.life)
            ApiManager.Instance.GainLife(reward.Amount);
        else if (reward.Type == RewardType.cherry)
            ApiManager.Instance.CherryBalance += reward.Amount;
        else if (Boost.IsIGBBoost(reward.Type) || Boost.IsPGBBoost(reward.Type))
            ApiManager.Instance.IncreaseItemQuantity(Boost.RewardTypeToBoostName(reward.Type), reward.Amount);
        else if (Boost.IsRewardCRB(reward.Type))
            Boost.CRBBag.Add(reward.Type.ToString());
        else if (reward.Type == RewardType.moves_additive_instant)
            BuffEvents.OnBuffReceived.Broadcast(reward.Type, reward.Amount);
        else
            Log.Error($"Nobody is there to receive {reward}");
        if (isSaveToProfile)
            ApiManager.Instance.SaveLocal(waitForEndOfFrame: true);
        ItemCounter.RefreshAll();
    }

    /// <summary>An amount as it stands beside the reward's picture.</summary>
    /// <param name="SuffixLocalizationKey">A text for behind it; empty for none.</param>
    public string GetItemDescriptionForReward(RewardType type, int amount, string SuffixLocalizationKey = "")
    {
        if (RewardData.IsTimeBasedReward(type))
            return amount < 60 ? amount + PostfixTimeBasedRewardMinutes : (amount / 60) + PostfixTimeBasedRewardHours;
        var suffix = SuffixLocalizationKey.Length > 0 ? " " + Texts.Show(SuffixLocalizationKey) : "";
        return AmountPrefix + amount + suffix;
    }

    /// <summary>Lets the player look into a chest.</summary>
    public void ShowPrizePreview(RewardData.RewardSet rewardSet) =>
        UIAssistant.main.ShowPopup("GenericRewardPreviewPopup", rewardSet);

    public void ShowRewardScreen(
        IEnumerable<RewardData> rewards, RewardMoment rewardMoment, Action? onClosed = null, bool isOverlay = false,
        string titleInject = "", string descriptionInject = "", SceneObject? customInjected = null) =>
        GenericRewardDialog.Show(
            [.. rewards.OrderBy(reward => GetRewardSortPriority(reward.Type))],
            rewardMoment, isOverlay, onClosed, titleInject, descriptionInject, customInjected);

    /// <summary>The same, and lasts until the screen has gone.</summary>
    /// <param name="isOverlay">Hides what lies behind.</param>
    public IEnumerator<Wait> DoShowRewardScreen(
        IEnumerable<RewardData> rewards, RewardMoment rewardMoment, bool isOverlay = false, string titleInject = "",
        string descriptionInject = "", SceneObject? customInjected = null)
    {
        var isOpen = true;
        if (isOverlay)
            DarkenerUI.Show();
        ShowRewardScreen(rewards, rewardMoment, OnClosed, isOverlay, titleInject, descriptionInject, customInjected);
        while (isOpen)
            yield return Wait.Frame;

        // The darkness goes with the screen, which outlives this routine when that is stopped.
        void OnClosed()
        {
            isOpen = false;
            if (isOverlay)
                DarkenerUI.Hide();
        }
    }

    public int GetRewardSortPriority(RewardType type) => type switch
    {
        RewardType.gold => 0,
        RewardType.crb_color_bomb => 1,
        RewardType.unlimited_lives => 100,
        _ => 50,
    };
}

/// <summary>Shows rewards in a way of its own, on a template that is put into the reward screen.</summary>
public abstract class CustomRewardHandler : Component
{
    public abstract void HandleReward(IReadOnlyList<RewardData> rewards);
}
