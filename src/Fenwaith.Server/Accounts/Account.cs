using System.Data.Common;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>A player's account, which is a row of the table "account".</summary>
public sealed class Account
{
    /// <summary>The columns in the order in which <see cref="ReadRow"/> expects them. Finding them by name would take longer.</summary>
    public const string ColumnList = "id, nick, secret, mail, social_kind, social_id, social_name, banned, ban_reason, chat_banned, "
        + "is_moderator, free_nick_used, synced, last_seen, clan_id, clan_role, clan_left_at, login, device, changed_by";

    public static Account ReadRow(DbDataReader row) => new()
    {
        Id = row.GetInt64(0),
        Nick = row.GetString(1),
        Secret = row.GetString(2),
        Mail = row.GetString(3),
        SocialKind = row.GetInt32(4),
        SocialId = row.IsDBNull(5) ? null : row.GetString(5),
        SocialName = row.GetString(6),
        Banned = row.GetInt32(7) != 0,
        BanReason = row.GetString(8),
        ChatBanned = row.GetInt32(9) != 0,
        IsModerator = row.GetInt32(10) != 0,
        FreeNickUsed = row.GetInt32(11) != 0,
        Synced = row.GetInt32(12) != 0,
        LastSeen = row.GetInt64(13),
        ClanId = row.GetInt64(14),
        ClanRole = row.GetInt32(15),
        ClanLeftAt = row.GetInt64(16),
        Login = row.IsDBNull(17) ? null : row.GetString(17),
        Device = row.GetString(18),
        ChangedBy = row.GetString(19),
    };

    public long Id { get; init; }
    public string Nick { get; init; } = "";

    /// <summary>The name of the current device's sign-in. Null before the first sign-in and after a password change.</summary>
    public string? Login { get; init; }

    /// <summary>The encrypted secret of the current device; see <see cref="Logins"/>.</summary>
    public string Secret { get; init; } = "";
    public string Mail { get; init; } = "";
    public int SocialKind { get; init; }
    public string? SocialId { get; init; }
    public string SocialName { get; init; } = "";
    public bool Banned { get; init; }
    public string BanReason { get; init; } = "";
    public bool ChatBanned { get; init; }
    public bool IsModerator { get; init; }

    /// <summary>Whether the player has already used the free name change.</summary>
    public bool FreeNickUsed { get; init; }

    /// <summary>Whether the current device has compared its profile with the server's. Until then, its changes are ignored.</summary>
    public bool Synced { get; init; }

    /// <summary>A random name for the only device that can change the profile: the one that last compared it.</summary>
    public string Device { get; init; } = "";

    /// <summary>The random name of the device that last changed the profile. Empty if an older server stored that change.</summary>
    public string ChangedBy { get; init; } = "";
    public long LastSeen { get; init; }

    /// <summary>The id of the player's clan, or 0 if the player has none.</summary>
    public long ClanId { get; init; }

    /// <summary>The player's role in the clan; see <see cref="ClanRoles"/>.</summary>
    public int ClanRole { get; init; }
    public long ClanLeftAt { get; init; }

    /// <summary>Whether the player can invite others to the clan, and answer requests to join it.</summary>
    public bool IsRecruiter => ClanId != 0 && ClanRole is (ClanRoles.General or ClanRoles.Recruiter);

    /// <summary>Whether the player can choose who fights for the clan in a war.</summary>
    public bool IsCommander => ClanId != 0 && ClanRole is (ClanRoles.General or ClanRoles.Commander);
}
