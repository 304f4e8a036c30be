using System;

namespace Vandrel.KZ.Mediator;

/// <content>Where the login meets the profile and the notifications.</content>
public sealed partial class BackendController
{
#pragma warning disable CS0067 // Nobody keeps a profile yet.
    public event Action? OnProfileUpdated;

    public event Action<Exception>? OnRemoteProfileLoadingFailed;
#pragma warning restore CS0067

    public IPlayerProfile? PlayerProfile { get; init; }

    /// <summary>It is loaded, and no save is on its way.</summary>
    private bool IsProfileAtRest => true;

    /// <summary>While an account is being bound, nobody knows whose profile it is going to be: it stays on this machine.</summary>
    public void SaveData()
    {
    }

    private void LoadRemotePlayerProfile(Action onSuccess, Action<Exception>? onFirstFail) => onSuccess();

    private void GetNotificationsDuringLogin(Action onSuccess, Action<Exception> onFail) => onSuccess();

    /// <summary>The provider of push notifications must know whom this device stands for.</summary>
    private void AnnounceIfChanged(Guid before)
    {
    }
}
