using static Vandrel.KZ.KZAnalyticsGenerated;
using Catalogue = Vandrel.KZ.KZAnalyticsGenerated;

namespace Game;

/// <summary>Friends. Logins and requests share one event.</summary>
public sealed partial class WhirlenAnalyticsEventProcessor
{
    private static Catalogue.FacebookData FacebookLogin(FacebookLoginEventMonitor monitor) => new Catalogue.FacebookData
    {
        ActionType = monitor.ActionTypeCode,
        LoginSource = monitor.EventArgs.SourceCode,
        FbId = monitor.FbId,
        FirstName = monitor.FirstName,
        LastName = monitor.LastName,
        Email = monitor.Email,
        Gender = monitor.Gender,
        InvitedFbId = monitor.InvitedFriendIdsJsonArray,
    }.WithState(monitor).But(static record => (record.ChallengeStreak, record.ActiveQuestId) = (null, null));

    private static Catalogue.FacebookData? FacebookRequest(FacebookRequestEventMonitor monitor)
    {
        var request = monitor.EventArgs;
        var record = new Catalogue.FacebookData
        {
            ActionType = monitor.ActionTypeCode,
            FirstName = FacebookRequestEventMonitor.FbFirstName,
            LastName = FacebookRequestEventMonitor.FbLastName,
            Email = KZApi.IsInit ? KZFacebook.Email : null,
            RequestId = request.RequestId,
            InvitedFbId = monitor.InvitedFriendIdsJsonArray,
        };

        switch (monitor.ActionType)
        {
            case EventActionType.InfoReceive:
                return record;
            case EventActionType.Collect:
                record.WithWallet(monitor);
                record.LifeChange = 1;
                record.EventTokenChange = monitor.EventTokenChange;
                record.ChargeChange = monitor.SuperStormChargeChange;
                record.GiftSource = monitor.GiftSourceCode;
                break;
            case EventActionType.Request or EventActionType.View:
                record.RequestType = (int)request.RequestType;
                record.RequestSource = (int)request.RequestSource;
                record.RequestsSentApp = request.AppFriendSentCount;
                record.RequestsSentNonApp = request.NonAppFriendsSentCount;
                break;
            default:
                return null;
        }

        record.ViewType = monitor.ViewTypeCode;
        record.ViewSource = monitor.ViewSourceCode;
        record.RequestFriend = monitor.InvitedFriendCount;
        return record.WithState(monitor);
    }

    private static IncentivizedInviteData InviteAccepted(GameInviteAcceptedEventMonitor monitor) => new()
    {
        FbId = monitor.EventArgs.CurrentUserFbId,
        InviteStatus = GameInviteAcceptedEventMonitor.NewUserCode,
        RequestId = monitor.EventArgs.RequestIds,
    };
}
