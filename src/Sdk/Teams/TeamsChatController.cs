using System;
using Net.Vandrel.Services.Shared;
using Net.Vandrel.Services.Teams;
using Vandrel.KZ.Mediator.Controller;
using static Vandrel.KZ.Mediator.Teams.TeamFailures;

namespace Vandrel.KZ.Mediator.Teams;

/// <summary>Speaks and listens in the channels of teams. It keeps no message: <see cref="KZTeamBase{TMe,TTeamView}"/> does.</summary>
public sealed class TeamsChatController(ProtectedTeamChatServiceClient chatService) : BaseController
{
    public void SendMessage(string message, long teamId, Guid templateId, Action? onSuccess, Action<Exception>? onFail)
    {
        var sender = new MessageSender.TeamMemberSender(new(new UserId(LocalUserId)));
        chatService.SendMessage(
            new SendMessage(ChannelOf(teamId, templateId), new MessageData.TeamMessageData(new(message)), sender),
            Agreement<TeamStatusError>(onSuccess, ProcessTeamStatusException, onFail),
            onFail);
    }

    /// <summary>The newest, or those before a moment.</summary>
    public void ReadMessages(long teamId, Guid templateId, DateTime? until, byte limit, Action<MessagePage>? onSuccess, Action<Exception>? onFail) =>
        chatService.ReadMessages(ChannelOf(teamId, templateId), until, limit, Answer<TeamStatusError, MessagePage>(onSuccess, ProcessTeamStatusException, onFail), onFail);

    /// <summary>Those after a moment, the next to it first.</summary>
    public void ReadChatHistory(long teamId, Guid templateId, DateTime from, byte limit, Action<MessagePage>? onSuccess, Action<Exception>? onFail) =>
        chatService.ReadChatHistory(ChannelOf(teamId, templateId), from, limit, Answer<TeamStatusError, MessagePage>(onSuccess, ProcessTeamStatusException, onFail), onFail);

    private static MessageReceiver ChannelOf(long teamId, Guid templateId) =>
        new MessageReceiver.TeamChannelReceiver(new(new TeamId(teamId), new TeamTemplateId(templateId)));
}
