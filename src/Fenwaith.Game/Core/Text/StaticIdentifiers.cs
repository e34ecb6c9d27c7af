using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Identifiers and codes that clients and the server exchange. They must never change.</summary>
public static partial class StaticIdentifiers
{
    // Separators between fields. A separator of several characters only counts as a whole.
    public const string LOGIN_CONTENT_SEPARATOR = Separator.Field, PLATOON_SEPARATOR = Separator.Record, PRIVATE_SEPARATOR = Separator.Pair;
    public const string CLAN_SEPARATOR = Separator.WarTime, CLAN_FINDER_SEPARATOR = Separator.Clan;
    public const string INT_SEPARATOR = Separator.Number, message_id_separate = Separator.Message;
    public const string CLAN_USER_SEPARATOR = "#%*%#", NOTIFICATION_SEPARATOR = "%%*%%", BAN_TIME_SEPARATOR = ";*;";

    // States of a player
    public const string ONLINE = "online", ACTUAL = "actual", OFFLINE = "offline", BUSY = "busy", LEFT = "left";
    public const string PRIVATE_WAITING = "private waiting", PLATOON_WAITING = "platoon waiting";
    public const string I_AM_READY = "Ready", I_AM_NOT_READY = "Not ready";

    // Replies to clan invitations, parts of messages, and the ranks in a clan
    public const string ClanInvAccepted = "INV_ACCEPTED", ClanInvNOTAccepted = "INV_NOT_ACCEPTED";
    public const string CLAN_MESSAGE1 = "Clan ", CLAN_MESSAGE2 = " has sent you the invitation to join";
    public const string USER_MESSAGE1 = "Player ", USER_MESSAGE2 = " wants to join the Clan";
    public const int SoldierID = ClanRoles.Soldier, GeneralID = ClanRoles.General;
    public const int CommanderID = ClanRoles.Commander, RecruiterID = ClanRoles.Recruiter;

    // Language codes of the translation table
    public const string EN_TRANS = "EN", RU_TRANS = "RU";

    // Keys of unencrypted preferences
    public const string message_id_pref_key = "midpk", message_id_is_view_pref_key = "midpkv", ReadNewsAndBonusesKey = "rnab";

    public const int MaxMessages = 50;
    public const float WAITING_FOR_TEAM_FRIEND_DELAY = 1;

    // Codes of notifications from the server
    public const string
        NotificationBackend = NoteCodes.FromServer,
        NotificationBackendForUser = NoteCodes.FromServerToPlayer,
        NotificationPrivate = NoteCodes.Private,
        NotificationPrivateInvite = NoteCodes.PrivateInvitation,
        NotificationPlatoonInvite = NoteCodes.PlatoonInvitation,
        NotificationClanInvitation = NoteCodes.ClanInvitation,
        NotificationNotAcceptClanInvitation = NoteCodes.ClanReply,
        NotificationClanExclusion = NoteCodes.ClanExclusion,
        NotificationLeaveFromClan = NoteCodes.ClanLeft,
        NotificationSendClanRequest = NoteCodes.ClanRequest,
        NotificationDeclareBattle = NoteCodes.WarDeclaration;

    // Word lists of the chat filter, and the separators in them
    public const string VulgarWordListPath = "CHAT/VulgarWordList.txt", VulgarSentenceListPath = "CHAT/VulgarSentenceList.txt";
    public const string VulgarWordSeparator = Separator.Item, VulgarSentenceSeparator = Separator.Message;

    /// <summary>Whether a list, stored as text with separators, contains an item. Spaces around the item are ignored.</summary>
    public static bool StringContains(string? list, string? item, string? separator)
    {
        if (string.IsNullOrEmpty(list) || string.IsNullOrEmpty(item) || string.IsNullOrEmpty(separator)) return false;
        return Records.Split(list, separator).Contains(item.Trim());
    }

    public static List<string> GetWulgarWordList() => ReadWords(VulgarWordListPath, VulgarWordSeparator);
    public static List<string> GetWulgarWordSentences() => ReadWords(VulgarSentenceListPath, VulgarSentenceSeparator);

    private static List<string> ReadWords(string path, string separator) =>
        [.. Records.SplitRecords(Library.Find<string>(path), separator).Distinct()];
}
