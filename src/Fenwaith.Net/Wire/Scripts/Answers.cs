namespace Fenwaith.Net;

/// <summary>Replies of the backend that the game compares letter by letter, blanks around them aside.</summary>
public static class Answers
{
    public const string Ok = "OK", Yes = "YES", No = "NO", True = "TRUE", False = "FALSE";

    /// <summary>Whoever asks is not who he says. The game takes it for a reply that it does not know.</summary>
    public const string NotThisNick = "Not nick";

    /// <summary>The profile was changed from another device, so nothing from this one counts until it has compared its own.</summary>
    public const string CompareFirst = "COMPARE";

    // Of the login. "INFO" is followed by nick, the machine's secret and perhaps mail, single blanks between them.
    public const string NoSuchNick = "NOT NICK", WrongPassword = "WRONG PASSWORD", NoSuchSocialId = "NOTGOOGLE";
    public const string Banned = "CHEATEREND", TooOld = "VERSION", Info = "INFO";

    /// <summary>The player has signed in at another machine since. This one may take over again, with the secret that it has.</summary>
    public const string Elsewhere = "ELSEWHERE";

    /// <summary>The player has chosen another password since, and has to sign in with it.</summary>
    public const string NewPassword = "NEW PASSWORD";

    // Of new accounts and names
    public const string BannedDevice = "CHEATEND", MailTaken = "MAIL", SameAccount = "PASSWORD";

    /// <summary>The player has had his free new name, perhaps at another machine.</summary>
    public const string NickCosts = "PRICE";

    /// <summary>Bans the player at once.</summary>
    public const string Cheater = "CHEATER";

    /// <summary>Followed by the nick of whom a moderator has banned.</summary>
    public const string BannedNick = "nick:";

    // Of clans. "TIME" says that the player has left one lately.
    public const string NoClan = "NOT CLAN", NoSuchClan = "NOT FIND CLAN", LeftLately = "TIME";
    public const string ClanNameTaken = "ClanNameExist", ClanTagTaken = "ClanLabelExist";

    // Of clan wars. "War Date:" is followed by the time.
    public const string SameClans = "The same clans", ClanNotReady = "Invited clans not ready", WarDate = "War Date:";

    public const string NoList = "list not find", NoMessage = "EMPTY";
}
