using System;
using Net.Vandrel.Services.Shared;
using Net.Vandrel.Services.Tallyhouse;
using static Net.Vandrel.Services.Tallyhouse.UserProfileService;

namespace Vandrel.KZ.Mediator.Tallyhouse;

/// <summary>Asks for all that the ledger knows of the player, in one call.</summary>
public sealed class UserProfileController(UserProfileServiceClient userProfileService)
{
    public void RetrieveFullUserProfile(Action<UserProfile>? onSuccess, Action<Exception>? onFail) => userProfileService.Retrieve(
        null,
        null,
        new OffsetLimit(0, 0),
        answer =>
        {
            if (answer is OutRetrieve.UserProfile profile)
                onSuccess?.Invoke(profile.Value);
            else
                LedgerAnswers.Fail(onFail, answer is OutRetrieve.CommonFailure trouble ? Logged(trouble.Value) : null);
        },
        onFail);

    private static Exception Logged(CommonFailure trouble) =>
        CommonFailureTallyhouseException.Logged("UserProfileController:: Retrieve full user profile failed due to \"CommonFailure\".", trouble);
}
