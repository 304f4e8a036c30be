using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Microsoft.Data.Sqlite;

namespace Backend.Social;

/// <summary>
/// Who has an account, and how he shows that it is his: by his password on a new device, by that device's key afterwards, and to
/// an app by a token. None of the three is kept itself.
/// </summary>
internal sealed partial class Accounts
{
    private const int LongestName = 20;
    private const int ShortestPassword = 6;
    private const int LongestPassword = 100;
    private const int Rounds = 210_000;
    private const int HashSize = 32;

    private static readonly string[] Permissions = ["public_profile", "user_friends", "publish_actions"];
    private static readonly TimeSpan TokenLifetime = TimeSpan.FromDays(60);

    private readonly Backstage stage;

    public Accounts(Backstage stage)
    {
        this.stage = stage;
        stage.Db.Run("""
            CREATE TABLE IF NOT EXISTS social_accounts (
                id TEXT PRIMARY KEY, name TEXT NOT NULL, portrait TEXT NOT NULL, folded_name TEXT UNIQUE, salt BLOB, password BLOB);
            CREATE TABLE IF NOT EXISTS social_keys (hash BLOB PRIMARY KEY, account TEXT NOT NULL);
            CREATE TABLE IF NOT EXISTS social_tokens (hash BLOB PRIMARY KEY, account TEXT NOT NULL, app TEXT NOT NULL, expires INTEGER NOT NULL);
            CREATE TABLE IF NOT EXISTS social_grants (account TEXT, app TEXT, permissions TEXT NOT NULL, PRIMARY KEY (account, app));
            CREATE TABLE IF NOT EXISTS social_friends (account TEXT, friend TEXT, PRIMARY KEY (account, friend));
            """);
    }

    private long Now => stage.Now.Seconds();

    /// <summary>All who sign up at one backend are friends.</summary>
    public Account SignUp(string name, string portrait, string password)
    {
        name = Blanks().Replace(name.Trim(), " ");
        if (name.Length is 0 or > LongestName || name.Any(char.IsControl))
            throw new GraphRefusal(GraphRefusal.BadParameter, $"A name has 1 to {LongestName} letters.", "BadName");
        if (password.Length is < ShortestPassword or > LongestPassword)
            throw new GraphRefusal(GraphRefusal.BadParameter, $"A password has at least {ShortestPassword} letters.", "BadPassword");
        if (stage.Db.One<bool>("SELECT 1 FROM social_accounts WHERE folded_name = ?1", Fold(name)))
            throw new GraphRefusal(GraphRefusal.BadParameter, "Somebody else has this name.", "NameTaken");

        var account = Create(name, portrait);
        var salt = RandomNumberGenerator.GetBytes(HashSize);
        stage.Db.Run("UPDATE social_accounts SET folded_name = ?2, salt = ?3, password = ?4 WHERE id = ?1", account.Id, Fold(name), salt, Hash(password, salt));
        foreach (var other in stage.Db.All<string>("SELECT id FROM social_accounts WHERE folded_name IS NOT NULL AND id <> ?1", account.Id))
            Befriend(account.Id, other);
        return account;
    }

    /// <summary>One without a password, which nobody can sign in to.</summary>
    public Account Create(string name, string portrait)
    {
        if (!PortraitName().IsMatch(portrait))
            throw new GraphRefusal(GraphRefusal.BadParameter, "There is no such portrait.");
        var account = new Account(NewId(), name, portrait);
        stage.Db.Run("INSERT INTO social_accounts (id, name, portrait) VALUES (?1, ?2, ?3)", account.Id, name, portrait);
        return account;
    }

    /// <summary>Too long for 32 bits, as those of real networks are.</summary>
    public static string NewId() => Random.Shared.NextInt64(100_000_000_000_000, 1_000_000_000_000_000).ToString(CultureInfo.InvariantCulture);

    public Account SignIn(string name, string password)
    {
        var (id, salt, known) = stage.Db
            .All("SELECT id, salt, password FROM social_accounts WHERE folded_name = ?1", row => (row.GetString(0), row.GetFieldValue<byte[]>(1), row.GetFieldValue<byte[]>(2)), Fold(name))
            .FirstOrDefault(("", new byte[HashSize], new byte[HashSize]));

        // Also for a name that nobody has, so that the time taken does not tell.
        return CryptographicOperations.FixedTimeEquals(Hash(password, salt), known) && Find(id) is { } account
            ? account
            : throw new GraphRefusal(GraphRefusal.BadParameter, "There is no such name and password.", "WrongPassword");
    }

    public Account? Find(string id) => stage.Db.All("SELECT id, name, portrait FROM social_accounts WHERE id = ?1", Read, id).FirstOrDefault();

    public void Befriend(string one, string other) =>
        stage.Db.Run("INSERT OR IGNORE INTO social_friends VALUES (?1, ?2), (?2, ?1)", one, other);

    public bool AreFriends(string one, string other) => stage.Db.One<bool>("SELECT 1 FROM social_friends WHERE account = ?1 AND friend = ?2", one, other);

    /// <summary>In the order in which they became friends.</summary>
    /// <param name="plays">Those who have allowed the app, or those who have not.</param>
    public List<(long Place, Account Friend)> FriendsOf(Member member, bool plays, long after = 0, int limit = int.MaxValue) => stage.Db.All(
        """
        SELECT id, name, portrait, friends.rowid FROM social_friends friends JOIN social_accounts ON id = friend
        WHERE account = ?1 AND friends.rowid > ?2 AND ?3 = EXISTS (SELECT 1 FROM social_grants WHERE account = id AND app = ?4)
        ORDER BY friends.rowid LIMIT ?5
        """,
        row => (row.GetInt64(3), Read(row)),
        member.Id,
        after,
        plays,
        member.App,
        limit);

    public bool Plays(string account, Guid app) => stage.Db.One<bool>("SELECT 1 FROM social_grants WHERE account = ?1 AND app = ?2", account, app);

    /// <summary>What a device remembers in place of the password.</summary>
    public string GiveKey(Account account)
    {
        var key = RandomNumberGenerator.GetHexString(64, lowercase: true);
        stage.Db.Run("INSERT INTO social_keys VALUES (?1, ?2)", Hash(key), account.Id);
        return key;
    }

    /// <summary>From now on the account uses the app.</summary>
    public void Allow(string account, Guid app, IEnumerable<string> permissions) => stage.Db.Run(
        "INSERT OR REPLACE INTO social_grants VALUES (?1, ?2, ?3)", account, app, string.Join(',', Permissions.Intersect(permissions)));

    public Account HolderOf(string key) => stage.Db.One<string>("SELECT account FROM social_keys WHERE hash = ?1", Hash(key)) is { } id
        ? Find(id)!
        : throw new GraphRefusal(GraphRefusal.BadToken, "The device has to sign in again.");

    /// <summary>Only for an app that the account has allowed.</summary>
    public (string Token, Member Member) GiveToken(Account account, Guid app)
    {
        if (!Plays(account.Id, app))
            throw new GraphRefusal(GraphRefusal.MissingPermission, "The account has not allowed the app.", "NotAllowed");
        var member = MemberOf(account, app);
        var token = RandomNumberGenerator.GetHexString(64, lowercase: true);
        stage.Db.Run("DELETE FROM social_tokens WHERE expires < ?1", Now);
        stage.Db.Run("INSERT INTO social_tokens VALUES (?1, ?2, ?3, ?4)", Hash(token), account.Id, app, Now + (long)TokenLifetime.TotalSeconds);
        return (token, member);
    }

    /// <summary>Whom a token speaks for.</summary>
    public Member Admit(string? token) => stage.Db
        .All(
            "SELECT account, app FROM social_tokens WHERE hash = ?1 AND expires >= ?2",
            row => MemberOf(Find(row.GetString(0))!, row.GetGuid(1)),
            Hash(token ?? ""),
            Now)
        .FirstOrDefault() ?? throw new GraphRefusal(GraphRefusal.BadToken, "The token is not valid, or no longer.");

    /// <summary>Whether the caller of an app holds the account, and does not only know its id.</summary>
    public bool IsProven(string account, string? token, Guid app) =>
        stage.Db.One<bool>("SELECT 1 FROM social_tokens WHERE hash = ?1 AND account = ?2 AND app = ?3 AND expires >= ?4", Hash(token ?? ""), account, app, Now);

    private static Account Read(SqliteDataReader row) => new(row.GetString(0), row.GetString(1), row.GetString(2));

    private static string Fold(string name) => name.Trim().Normalize().ToUpperInvariant();

    private static byte[] Hash(string password, byte[] salt) => Rfc2898DeriveBytes.Pbkdf2(password, salt, Rounds, HashAlgorithmName.SHA512, HashSize);

    /// <summary>Enough for what is long and random.</summary>
    private static byte[] Hash(string key) => SHA256.HashData(Encoding.UTF8.GetBytes(key));

    [GeneratedRegex("^[a-z]{1,20}$")]
    private static partial Regex PortraitName();

    [GeneratedRegex(@"\s+")]
    private static partial Regex Blanks();

    private Member MemberOf(Account account, Guid app) =>
        stage.Db.One<string>("SELECT permissions FROM social_grants WHERE account = ?1 AND app = ?2", account.Id, app) is { } permissions
            ? new Member(account, app, permissions.Split(','))
            : throw new GraphRefusal(GraphRefusal.BadToken, "The account has not allowed the app.");
}
