using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>A row of the table of accounts.</summary>
public sealed class Account
{
    public long Id { get; init; }
    public string Nick { get; init; } = "";

    /// <summary>Enciphered; only <see cref="Vault"/> can read it.</summary>
    public string Password { get; init; } = "";
    public string Mail { get; init; } = "";
    public int SocialKind { get; init; }
    public string? SocialId { get; init; }
    public string SocialName { get; init; } = "";
    public bool Banned { get; init; }
    public string BanReason { get; init; } = "";
    public bool ChatBanned { get; init; }
    public bool IsModerator { get; init; }

    /// <summary>The name was changed once, which costs nothing.</summary>
    public bool FreeNickUsed { get; init; }

    /// <summary>
    /// The device that signed in last has compared its profile with ours. Until then it may hold an old one, and what it sends changes nothing.
    /// </summary>
    public bool Synced { get; init; }
    public long LastSeen { get; init; }

    /// <summary>0 without a clan.</summary>
    public long ClanId { get; init; }

    /// <summary>One of <see cref="ClanRoles"/>.</summary>
    public int ClanRole { get; init; }
    public long ClanLeftAt { get; init; }

    /// <summary>Takes new members and turns others out.</summary>
    public bool IsRecruiter => ClanId != 0 && ClanRole is (ClanRoles.General or ClanRoles.Recruiter);

    /// <summary>Chooses who fights in a war.</summary>
    public bool IsCommander => ClanId != 0 && ClanRole is (ClanRoles.General or ClanRoles.Commander);
    public int WrongPasswords { get; init; }
    public long WrongPasswordAt { get; init; }
}
