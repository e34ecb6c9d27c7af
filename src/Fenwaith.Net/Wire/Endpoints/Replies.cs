namespace Fenwaith.Net;

/// <summary>Replies of the backend. The game compares them exactly, except for spaces around them.</summary>
public static class Replies
{
    public const string Ok = "OK", Yes = "YES", No = "NO", True = "TRUE", False = "FALSE";

    /// <summary>Reply to a request whose sender isn't who they claim to be. The game treats it as an unknown reply.</summary>
    public const string WrongSender = "Not nick";

    /// <summary>Changes from this device are ignored until it has compared its profile, which another device has changed.</summary>
    public const string ProfileOutdated = "COMPARE";

    // Replies to a login. "INFO" is followed by the nick, the device's secret and perhaps the mail address, separated by single spaces.
    public const string NoSuchNick = "NOT NICK", WrongPassword = "WRONG PASSWORD", NoSuchSocialId = "NOTGOOGLE";
    public const string Banned = "CHEATEREND", VersionTooOld = "VERSION", Info = "INFO";

    /// <summary>The player has signed in on another device. This one can sign in again with its existing secret.</summary>
    public const string SignedInElsewhere = "ELSEWHERE";

    /// <summary>Tells a device that the player has changed the password and has to sign in with the new one.</summary>
    public const string PasswordChanged = "NEW PASSWORD";

    // Replies about new accounts and names
    public const string BannedDevice = "CHEATEND", MailTaken = "MAIL", SameAccount = "PASSWORD";

    /// <summary>The name change costs coins, because the player has used the free one, perhaps on another device.</summary>
    public const string NickChangeCostsCoins = "PRICE";
    public const string Cheater = "CHEATER"; // tells the game that its player is banned

    /// <summary>Prefix of the reply to a moderator who has banned a player. The player's nick follows.</summary>
    public const string BannedNick = "nick:";

    // Replies about clans. "TIME" means that the player left a clan less than an hour ago.
    public const string NoClan = "NOT CLAN", NoSuchClan = "NOT FIND CLAN", LeftClanRecently = "TIME";
    public const string ClanNameTaken = "ClanNameExist", ClanTagTaken = "ClanLabelExist";

    // Replies about clan wars. "War Date:" is followed by the time.
    public const string SameClans = "The same clans", ClanNotReady = "Invited clans not ready", WarDate = "War Date:";

    public const string NoList = "list not find", NoMessage = "EMPTY";
}
