using System.Net.Http;
using Newtonsoft.Json.Linq;
using Vandrel.KZ.Tools;

namespace Game;

/// <summary>Accounts and logins. A device that has signed in once needs no password again.</summary>
public sealed partial class SocialNetwork
{
    /// <summary>Of somebody who has signed up and is not in yet, since an answer was lost. If the name is taken by now, it may be by himself.</summary>
    private string? newName;

    /// <summary>Who has signed in on this device, whether he is logged in or not.</summary>
    public SocialAccount? Account { get; private set; }

    /// <summary>Asks the player, on the sheet.</summary>
    public void LogInWithReadPermissions(List<string> permissions, Action<SocialResult> onAnswer) => SignInSheet.Show(this, permissions, onAnswer);

    /// <summary>Nothing can be published here, so there is nothing to ask.</summary>
    public void LogInWithPublishPermissions(List<string> permissions, Action<SocialResult> onAnswer) =>
        Enter([.. Token?.Permissions ?? [], .. permissions], onAnswer);

    public void RefreshCurrentAccessToken(Action<SocialResult> onAnswer) => Enter([], onAnswer);

    /// <summary>The account stays known, so that one tap leads back.</summary>
    public void LogOut() => GlobalRoutineRunner.StartGlobalRoutine(LogOutRoutine());

    public void SignUp(string name, string portrait, string password, Action<SocialResult> onAnswer) =>
        Ask(HttpMethod.Post, "accounts", new JObject { ["name"] = name, ["portrait"] = portrait, ["password"] = password }, answer =>
        {
            if (answer.ErrorCode == 0)
                newName = name;
            if (answer.ErrorType == "NameTaken" && name == newName)
                SignIn(name, password, second => onAnswer(second.ErrorType == "WrongPassword" ? answer : second));
            else
                Meet(onAnswer)(answer);
        });

    public void SignIn(string name, string password, Action<SocialResult> onAnswer) =>
        Ask(HttpMethod.Post, "keys", new JObject { ["name"] = name, ["password"] = password }, Meet(onAnswer));

    /// <summary>Logs in whoever has signed in on this device.</summary>
    /// <param name="permissions">What the player allows the game from now on. Without any, what he has allowed before counts.</param>
    public void Enter(List<string> permissions, Action<SocialResult> onAnswer)
    {
        var account = Account;
        var body = new JObject { ["key"] = account?.Key ?? "", ["app"] = appId, ["permissions"] = new JArray(permissions) };
        Ask(HttpMethod.Post, "tokens", body, answer =>
        {
            if (answer.IsGood && account != null && account == Account)
            {
                account.Token = (string?)answer.Answer["access_token"];
                account.Permissions = [.. answer.Answer["permissions"]?.Values<string>().OfType<string>() ?? []];
                Remember(account);
                file!.Save(account);
                newName = null;
            }

            onAnswer(answer);
        });
    }

    private Action<SocialResult> Meet(Action<SocialResult> onAnswer) => answer =>
    {
        if (answer.IsGood)
        {
            Remember(new SocialAccount
            {
                Id = (string?)answer.Answer["id"] ?? "",
                Name = (string?)answer.Answer["name"] ?? "",
                Portrait = (string?)answer.Answer["portrait"] ?? "",
                Key = (string?)answer.Answer["key"] ?? "",
            });
            file!.Save(Account);
        }

        onAnswer(answer);
    };

    private void Remember(SocialAccount? account)
    {
        Account = account;
        Token = account?.Token is { Length: > 0 } token ? new AccessToken(token, account.Id, account.Permissions) : null;
    }

    private IEnumerator<Wait> LogOutRoutine()
    {
        yield return Wait.Frame;
        if (Account == null)
            yield break;
        Account.Token = null;
        Remember(Account);
        file!.Save(Account);
    }
}
