namespace Game;

/// <summary>Friends and invitations.</summary>
public static partial class MessengerEvents
{
    public static class FacebookIncentiveInvite
    {
        public static readonly EventKey OnInviteSent = new("MessengerEvents.FacebookIncentiveInvite.OnInviteSent");
        public static readonly EventKey<string, string> OnRewardForIncentiveRewardAccepted_RequestId_RecipientId = new("MessengerEvents.FacebookIncentiveInvite.OnRewardForIncentiveRewardAccepted_RequestId_RecipientId");
        public static readonly EventKey OnRewardForIncentiveInviteChange = new("OnRewardForIncentiveInviteChange");
    }
}
