using System.Data.Common;

namespace Fenwaith.Server;

/// <summary>A player's account, which is a row of the table "account". All times are in seconds since 1970.</summary>
public sealed class Account
{
    public long Id { get; init; }
    public string Nick { get; init; } = "";
    public string Secret { get; init; } = ""; // of the current device, encrypted; see Logins
    public string Mail { get; init; } = "";
    public int SocialKind { get; init; } // see SignInSettings; 0 if no service is linked
    public string? SocialId { get; init; }
    public string SocialName { get; init; } = "";
    public bool Banned { get; init; }
    public string BanReason { get; init; } = "";
    public bool ChatBanned { get; init; }
    public bool IsModerator { get; init; }
    public bool FreeNickUsed { get; init; } // whether the player has already used the free name change

    /// <summary>Whether the current device has synced its profile. Until then, its changes are ignored.</summary>
    public bool Synced { get; init; }
    public long LastSeen { get; init; } // when the player last signed in or started the game
    public long ClanId { get; init; } // the id of the player's clan, or 0 if the player has none
    public int ClanRole { get; init; } // see ClanRoles
    public long ClanLeftAt { get; init; }

    /// <summary>The name of the current device's sign-in. Null if no device is signed in.</summary>
    public string? Login { get; init; }

    /// <summary>A random name for the only device that can change the profile: the one that last compared it.</summary>
    public string Device { get; init; } = "";

    /// <summary>The name of the device that last changed the profile. Empty if this isn't known.</summary>
    public string ChangedBy { get; init; } = "";

    /// <summary>Whether the player can invite others to the clan, and answer requests to join it.</summary>
    public bool IsRecruiter => ClanId != 0 && ClanRole is (ClanRoles.General or ClanRoles.Recruiter);

    /// <summary>Whether the player can choose who fights for the clan in a war.</summary>
    public bool IsCommander => ClanId != 0 && ClanRole is (ClanRoles.General or ClanRoles.Commander);

    /// <summary>The columns in the order in which <see cref="ReadRow"/> reads them, because that is fastest.</summary>
    public const string ColumnList =
        "id, nick, secret, mail, social_kind, social_id, social_name, banned, ban_reason, chat_banned, "
        + "is_moderator, free_nick_used, synced, last_seen, clan_id, clan_role, clan_left_at, login, device, "
        + "changed_by";

    /// <summary>Creates an account from the columns of <see cref="ColumnList"/>.</summary>
    public static Account ReadRow(DbDataReader row)
    {
        var column = 0;
        return new()
        {
            Id = row.GetInt64(column++),
            Nick = row.GetString(column++),
            Secret = row.GetString(column++),
            Mail = row.GetString(column++),
            SocialKind = row.GetInt32(column++),
            SocialId = ReadOptionalText(),
            SocialName = row.GetString(column++),
            Banned = ReadFlag(),
            BanReason = row.GetString(column++),
            ChatBanned = ReadFlag(),
            IsModerator = ReadFlag(),
            FreeNickUsed = ReadFlag(),
            Synced = ReadFlag(),
            LastSeen = row.GetInt64(column++),
            ClanId = row.GetInt64(column++),
            ClanRole = row.GetInt32(column++),
            ClanLeftAt = row.GetInt64(column++),
            Login = ReadOptionalText(),
            Device = row.GetString(column++),
            ChangedBy = row.GetString(column),
        };

        bool ReadFlag() => row.GetInt32(column++) != 0;

        string? ReadOptionalText()
        {
            var index = column++;
            return row.IsDBNull(index) ? null : row.GetString(index);
        }
    }
}
