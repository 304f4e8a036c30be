using System;
using System.Collections.Generic;
using Engine;
using Vandrel.KZ.General;

namespace Vandrel.KZ.Mediator.Services;

/// <summary>
/// This device as a provider of push notifications would know it. Desktops have none, so nothing is ever delivered, and
/// the permission is the platform's.
/// </summary>
public sealed class OneSignalMediator
{
    public const string MARKWELL_PRIMARY_ID = "markwell_primary_id";

    private readonly Dictionary<string, string> tags = [];

    public Guid AppId { get; private set; }

    /// <summary>By these the server's lists of recipients find the device.</summary>
    public IReadOnlyDictionary<string, string> Tags => tags;

    public void Init(Settings settings, string currentUserId)
    {
        AppId = settings.OneSignalAppId;
        SendTag(currentUserId);
    }

    public void SendTag(string currentUserId) => tags[MARKWELL_PRIMARY_ID] = currentUserId;

    public bool GetSubscriptionStatus() => World.Current.Platform.AllowsNotifications;
}
