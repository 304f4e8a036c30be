namespace Sdk.Tests.Backends;

/// <summary>The tables of the first release. Do not update them when the tables change: players may still have such a database.</summary>
internal static class FirstRelease
{
    public const string Tables = """
        CREATE TABLE aliases (alias TEXT PRIMARY KEY, identity TEXT NOT NULL);
        CREATE TABLE claims (app TEXT, player TEXT, coupon TEXT, record TEXT NOT NULL, PRIMARY KEY (app, player, coupon));
        CREATE TABLE coffer_records (coffer INTEGER, name TEXT, is_public INTEGER NOT NULL, record TEXT NOT NULL, PRIMARY KEY (coffer, name));
        CREATE TABLE coffers (id INTEGER PRIMARY KEY, app TEXT NOT NULL, owner TEXT NOT NULL, version INTEGER NOT NULL, UNIQUE (owner, app));
        CREATE TABLE deliveries ( app TEXT, player TEXT, package TEXT, rule TEXT NOT NULL, bought_at INTEGER NOT NULL, collected INTEGER NOT NULL);
        CREATE INDEX deliveries_of ON deliveries (player);
        CREATE TABLE events ( number INTEGER PRIMARY KEY, app TEXT NOT NULL, player TEXT NOT NULL, received_at TEXT NOT NULL, id INTEGER NOT NULL, event TEXT
            NOT NULL);
        CREATE TABLE exchange_values ( app TEXT, target TEXT, author TEXT, context TEXT, name TEXT, value TEXT NOT NULL, PRIMARY KEY (app, target, author,
            context, name));
        CREATE TABLE former_aliases (alias TEXT, identity TEXT, PRIMARY KEY (alias, identity));
        CREATE TABLE gifts (app TEXT, recipient TEXT, code TEXT, record TEXT NOT NULL, PRIMARY KEY (app, recipient, code));
        CREATE TABLE heirs (player TEXT PRIMARY KEY, heir TEXT NOT NULL);
        CREATE INDEX forebears ON heirs (heir);
        CREATE TABLE identities (id TEXT PRIMARY KEY, record TEXT NOT NULL);
        CREATE TABLE inventories (app TEXT, player TEXT, record TEXT NOT NULL, PRIMARY KEY (app, player));
        CREATE TABLE keys (purpose TEXT PRIMARY KEY, key BLOB NOT NULL);
        CREATE TABLE ladder_seats ( list TEXT, player TEXT, bucket INTEGER NOT NULL, score INTEGER NOT NULL DEFAULT 0, scored INTEGER, joined INTEGER NOT
            NULL, begins INTEGER, ends INTEGER, meta TEXT NOT NULL, PRIMARY KEY (list, player));
        CREATE TABLE lessons ( app TEXT NOT NULL, problem TEXT NOT NULL, player TEXT NOT NULL, counts_from TEXT NOT NULL, score REAL, lesson TEXT NOT NULL);
        CREATE INDEX lessons_by_problem ON lessons (app, problem, player) ;
        CREATE TABLE notifications (id TEXT PRIMARY KEY, app TEXT NOT NULL, author TEXT NOT NULL, due INTEGER NOT NULL, record TEXT NOT NULL);
        CREATE TABLE package_lists (updated_at INTEGER PRIMARY KEY, record TEXT NOT NULL);
        CREATE TABLE packages (id TEXT PRIMARY KEY, record TEXT NOT NULL);
        CREATE TABLE payments ( app TEXT, id TEXT, player TEXT NOT NULL, package TEXT NOT NULL, cents INTEGER NOT NULL, currency TEXT NOT NULL, at INTEGER NOT
            NULL, PRIMARY KEY (app, id));
        CREATE INDEX payments_of ON payments (player);
        CREATE TABLE problem_lists (app TEXT PRIMARY KEY, hash TEXT NOT NULL, changed_at INTEGER NOT NULL);
        CREATE TABLE social_accounts ( id TEXT PRIMARY KEY, name TEXT NOT NULL, portrait TEXT NOT NULL, folded_name TEXT UNIQUE, salt BLOB, password BLOB);
        CREATE TABLE social_activities (app TEXT, name TEXT, times INTEGER NOT NULL, PRIMARY KEY (app, name));
        CREATE TABLE social_friends (account TEXT, friend TEXT, PRIMARY KEY (account, friend));
        CREATE TABLE social_gifts (host TEXT PRIMARY KEY, due INTEGER NOT NULL);
        CREATE TABLE social_grants (account TEXT, app TEXT, permissions TEXT NOT NULL, PRIMARY KEY (account, app));
        CREATE TABLE social_keys (hash BLOB PRIMARY KEY, account TEXT NOT NULL);
        CREATE TABLE social_neighbours ( account TEXT PRIMARY KEY, host TEXT NOT NULL, seat INTEGER NOT NULL, level REAL NOT NULL, seen INTEGER NOT NULL,
            invitation TEXT);
        CREATE INDEX social_streets ON social_neighbours (host);
        CREATE TABLE social_pleas (account TEXT PRIMARY KEY, answers_from INTEGER NOT NULL);
        CREATE TABLE social_requests ( request TEXT, recipient TEXT, sender TEXT NOT NULL, app TEXT NOT NULL, data TEXT NOT NULL, message TEXT NOT NULL,
            created INTEGER NOT NULL, PRIMARY KEY (request, recipient));
        CREATE INDEX social_inboxes ON social_requests (recipient);
        CREATE TABLE social_tokens (hash BLOB PRIMARY KEY, account TEXT NOT NULL, app TEXT NOT NULL, expires INTEGER NOT NULL);
        CREATE TABLE team_invites (id TEXT PRIMARY KEY, team INTEGER, player TEXT, inviter TEXT NOT NULL, at INTEGER NOT NULL, UNIQUE (team, player));
        CREATE TABLE team_invoices ( token TEXT PRIMARY KEY, app TEXT NOT NULL, player TEXT NOT NULL, template TEXT NOT NULL, cost TEXT NOT NULL, receipt
            TEXT, team INTEGER);
        CREATE INDEX team_invoices_of ON team_invoices (player);
        CREATE TABLE team_kicks (team INTEGER, player TEXT, at INTEGER NOT NULL, PRIMARY KEY (team, player));
        CREATE TABLE team_members ( app TEXT, template TEXT, player TEXT, team INTEGER NOT NULL, role TEXT NOT NULL, joined INTEGER NOT NULL, data TEXT NOT
            NULL, traits TEXT NOT NULL, PRIMARY KEY (app, template, player));
        CREATE INDEX team_members_in ON team_members (team);
        CREATE TABLE team_messages (team INTEGER, at INTEGER, sender TEXT NOT NULL, text TEXT NOT NULL, PRIMARY KEY (team, at));
        CREATE TABLE team_requests (team INTEGER, player TEXT, record TEXT NOT NULL, PRIMARY KEY (team, player));
        CREATE TABLE teams ( id INTEGER PRIMARY KEY AUTOINCREMENT, app TEXT NOT NULL, template TEXT NOT NULL, founder TEXT NOT NULL, founded_as TEXT NOT NULL,
            record TEXT NOT NULL, title TEXT NOT NULL, score INTEGER NOT NULL DEFAULT 0, scored INTEGER NOT NULL);
        CREATE INDEX teams_of ON teams (app, template);
        CREATE TABLE traits ( app TEXT, player TEXT, name TEXT, value ANY, device TEXT, received_at TEXT NOT NULL, PRIMARY KEY (app, player, name)) STRICT ;
        """;
}
