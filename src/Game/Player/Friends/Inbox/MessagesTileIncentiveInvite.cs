namespace Game;

/// <summary>Tells that an invited friend has come, and hands over what he brings.</summary>
public sealed class MessagesTileIncentiveInvite : MessagesTile
{
    public override void Refresh()
    {
        if (data == null)
            return;
        ShowSender();
        if (RewardIcon == null)
            return;
        iconAnimator.SetActive((int)data.RewardType != -1);
        RewardIcon.Sprite = ContentAssistant.main!.GetRewardIcon(data.RewardType.ToString());
    }

    public override void OnAccept()
    {
        if (data == null)
        {
            Log.Error("Can't accept reward data is null");
            return;
        }

        MessengerEvents.FacebookIncentiveInvite.OnRewardForIncentiveRewardAccepted_RequestId_RecipientId.Broadcast(data.RequestId ?? "", data.InvitedFriendFBId ?? "");
        parentDialog!.RefreshAndSave();
    }
}
