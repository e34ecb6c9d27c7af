using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Short names for other players. See <see cref="Contacts"/> and <see cref="PlayerActivity"/>.</summary>
public static class UserRelations
{
    /// <summary>Separator after each nickname in a stored list.</summary>
    public const string separate = Separator.Record;
    public const int MaxFriends = Contacts.MaxFriends, MaxBlacklist = Contacts.MaxBlocked;

    public static HashSet<string> leftUsers => Social.Instance.PlayerActivity.LeftFriends;
    public static HashSet<string> BusyFriends => Social.Instance.PlayerActivity.BusyFriends;
    public static HashSet<string> BusyClanMembers => Social.Instance.PlayerActivity.BusyClanMembers;

    /// <returns>False if the player is blocked.</returns>
    public static bool CheckBlacklist(string nick) => !Social.Instance.Contacts.IsBlocked(nick);
    public static void AddFriend(string nick) => Social.Instance.Contacts.AddFriend(nick);
    public static void RemoveFromFriend(string nick) => Social.Instance.Contacts.RemoveFriend(nick);
    public static void AddToBlacklist(string nick) => Social.Instance.Contacts.Block(nick);
    public static void RemoveFromBlacklist(string nick) => Social.Instance.Contacts.Unblock(nick);

    /// <summary>Returns the first entries of a list of players. Leaves out entries that are too long to be names.</summary>
    public static string GetMaxUsers(string? users, string separator, int max_users)
    {
        var names = Records.SplitRecords(users, separator).Where(static name => name.Length <= TextRules.MaxClanNickLength);
        return Records.JoinRecords(names.Take(max_users), separator);
    }
}
