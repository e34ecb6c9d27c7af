namespace Fenwaith.Server;

/// <summary>The SQL statements that create and change the database's tables, from the first version on.</summary>
/// <remarks>
/// Never edit a change that has been released; add another one instead. "{id}" and "{random}" stand for SQL that
/// differs between SQLite and PostgreSQL. Times are in seconds since 1970, and flags are 0 or 1. The properties of
/// <see cref="Account"/> and <see cref="ClanWar"/> explain the columns of these tables.
/// </remarks>
internal static class SchemaChanges
{
    /// <summary>
    /// Number, counted from 1, of the last change that added a column for a profile's progress. A database from before
    /// it has all its profiles saved again, which fills these columns.
    /// </summary>
    public const int LastProgressChange = 12;

    public static readonly ImmutableArray<string> All =
    [
        """
        CREATE TABLE account (
            id {id},
            nick TEXT NOT NULL,
            nick_key TEXT NOT NULL UNIQUE,
            password TEXT NOT NULL,
            mail TEXT NOT NULL DEFAULT '',
            social_kind INTEGER NOT NULL DEFAULT 0,
            social_id TEXT,
            social_name TEXT NOT NULL DEFAULT '',
            banned INTEGER NOT NULL DEFAULT 0,
            ban_reason TEXT NOT NULL DEFAULT '',
            chat_banned INTEGER NOT NULL DEFAULT 0,
            is_moderator INTEGER NOT NULL DEFAULT 0,
            free_nick_used INTEGER NOT NULL DEFAULT 0,
            synced INTEGER NOT NULL DEFAULT 0,
            last_seen BIGINT NOT NULL DEFAULT 0,
            wrong_passwords INTEGER NOT NULL DEFAULT 0,
            wrong_password_at BIGINT NOT NULL DEFAULT 0,
            UNIQUE (social_kind, social_id)
        )
        """,
        """
        CREATE TABLE profile (
            account_id BIGINT PRIMARY KEY REFERENCES account (id),
            body TEXT NOT NULL,
            rank_points INTEGER NOT NULL,
            changed_at BIGINT NOT NULL
        )
        """,
        "CREATE INDEX profile_by_rank ON profile (rank_points)",
        "CREATE TABLE event (id {id}, time BIGINT NOT NULL, account_id BIGINT, script TEXT NOT NULL, body TEXT NOT NULL)",
        "CREATE INDEX event_by_time ON event (time)",
        "CREATE TABLE setting (scope TEXT NOT NULL, name TEXT NOT NULL, value TEXT NOT NULL, PRIMARY KEY (scope, name))",
        """
        CREATE TABLE store_order (
            market INTEGER NOT NULL,
            id TEXT NOT NULL,
            account_id BIGINT NOT NULL REFERENCES account (id),
            product TEXT NOT NULL,
            time BIGINT NOT NULL,
            PRIMARY KEY (market, id)
        )
        """,
        // A profile's progress has its own columns, so that a new profile can be saved without reading the old one.
        // "things" are owned vehicles and weapons. "kept" has the values that the game doesn't upload with its profile.
        "ALTER TABLE profile ADD COLUMN experience INTEGER NOT NULL DEFAULT 0",
        "ALTER TABLE profile ADD COLUMN things INTEGER NOT NULL DEFAULT 0",
        "ALTER TABLE profile ADD COLUMN upgrades INTEGER NOT NULL DEFAULT 0",
        "ALTER TABLE profile ADD COLUMN gold INTEGER NOT NULL DEFAULT 0",
        "ALTER TABLE profile ADD COLUMN kept TEXT NOT NULL DEFAULT '{}'", // LastProgressChange
        "ALTER TABLE account ADD COLUMN device TEXT NOT NULL DEFAULT ''",
        "CREATE TABLE former_nick (nick_key TEXT PRIMARY KEY, account_id BIGINT NOT NULL REFERENCES account (id))",
        "ALTER TABLE account ADD COLUMN clan_id BIGINT NOT NULL DEFAULT 0",
        "ALTER TABLE account ADD COLUMN clan_role INTEGER NOT NULL DEFAULT 0",
        // The column to_id holds an account or a clan, depending on the kind of message. 0 means everybody.
        """
        CREATE TABLE message (
            id {id},
            time BIGINT NOT NULL,
            kind TEXT NOT NULL,
            code TEXT NOT NULL,
            from_id BIGINT NOT NULL REFERENCES account (id),
            to_id BIGINT NOT NULL,
            text TEXT NOT NULL,
            extra TEXT NOT NULL,
            is_read INTEGER NOT NULL DEFAULT 0,
            is_viewed INTEGER NOT NULL DEFAULT 0,
            is_deleted INTEGER NOT NULL DEFAULT 0
        )
        """,
        "CREATE INDEX message_by_receiver ON message (kind, to_id, id)",
        "CREATE INDEX message_by_time ON message (time)",
        "ALTER TABLE account ADD COLUMN clan_left_at BIGINT NOT NULL DEFAULT 0",
        "CREATE INDEX account_by_clan ON account (clan_id)",
        """
        CREATE TABLE clan (
            id {id},
            name TEXT NOT NULL,
            name_key TEXT NOT NULL UNIQUE,
            tag TEXT NOT NULL,
            tag_key TEXT NOT NULL UNIQUE,
            star INTEGER NOT NULL DEFAULT 0,
            wins INTEGER NOT NULL DEFAULT 0,
            draws INTEGER NOT NULL DEFAULT 0,
            forfeits INTEGER NOT NULL DEFAULT 0,
            defeats INTEGER NOT NULL DEFAULT 0,
            kills INTEGER NOT NULL DEFAULT 0,
            damage BIGINT NOT NULL DEFAULT 0,
            points INTEGER NOT NULL DEFAULT 0
        )
        """,
        "CREATE INDEX clan_by_points ON clan (points)",
        // Both clans report the result of their war. The server stores both reports and compares them.
        """
        CREATE TABLE clan_war (
            id {id},
            challenger_id BIGINT NOT NULL,
            invited_id BIGINT NOT NULL,
            starts_at BIGINT NOT NULL,
            room TEXT NOT NULL UNIQUE,
            era TEXT NOT NULL,
            map INTEGER NOT NULL,
            status TEXT NOT NULL,
            challenger_report TEXT NOT NULL DEFAULT '',
            invited_report TEXT NOT NULL DEFAULT '',
            reported_at BIGINT NOT NULL DEFAULT 0
        )
        """,
        "CREATE INDEX clan_war_by_challenger ON clan_war (challenger_id, starts_at)",
        "CREATE INDEX clan_war_by_invited ON clan_war (invited_id, starts_at)",
        // Columns called "print" or "..._print" contain hashes.
        "CREATE TABLE service_visit (print TEXT PRIMARY KEY, social_id TEXT NOT NULL, time BIGINT NOT NULL)",
        // The hash of the password. It replaces the encrypted password, which stays only until it has been converted.
        "ALTER TABLE account ADD COLUMN password_print TEXT NOT NULL DEFAULT ''",
        // The name of the current device's sign-in, and the device's encrypted secret
        "ALTER TABLE account ADD COLUMN login TEXT",
        "ALTER TABLE account ADD COLUMN secret TEXT NOT NULL DEFAULT ''",
        "CREATE UNIQUE INDEX account_by_login ON account (login)",
        """
        CREATE TABLE ended_login (
            name TEXT PRIMARY KEY,
            account_id BIGINT NOT NULL REFERENCES account (id),
            time BIGINT NOT NULL,
            may_return INTEGER NOT NULL
        )
        """,
        "CREATE INDEX ended_login_by_account ON ended_login (account_id)",
        "CREATE INDEX ended_login_by_time ON ended_login (time)",
        "ALTER TABLE account ADD COLUMN code_print TEXT NOT NULL DEFAULT ''",
        "ALTER TABLE account ADD COLUMN code_at BIGINT NOT NULL DEFAULT 0",
        "CREATE TABLE server_key (id INTEGER PRIMARY KEY, value TEXT NOT NULL)",
        "CREATE INDEX account_banned ON account (last_seen) WHERE banned <> 0",
        "ALTER TABLE clan_war ADD COLUMN entered_at BIGINT NOT NULL DEFAULT 0",
        $"CREATE INDEX clan_request ON message (from_id) WHERE kind = 'Note' AND code = '{NoteCodes.ClanRequest}'",
        "ALTER TABLE account ADD COLUMN changed_by TEXT NOT NULL DEFAULT ''",
        "ALTER TABLE account ADD COLUMN ended_at BIGINT NOT NULL DEFAULT 0",
        // A random number that identifies the account. Its id can't do that: after a backup is restored, a new account
        // may get the id of a lost one.
        "ALTER TABLE account ADD COLUMN mark BIGINT",
        "UPDATE account SET mark = {random}",
        "CREATE UNIQUE INDEX account_by_mark ON account (mark)",
    ];
}
