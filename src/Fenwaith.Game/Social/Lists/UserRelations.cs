using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Lists of friends and of blocked players.</summary>
public static class UserRelations
{
    /// <summary>Follows every nickname in a list.</summary>
    public const string separate = Separator.Record;
    public const int MaxFriends = 20, MaxBlacklist = 10;

    /// <summary>Friends who have quit the game since the menu opened, as far as they have not come back. Others who are away may be in a battle.</summary>
    public static HashSet<string> leftUsers { get; } = [];

    static UserRelations() => GameHost.Fresh += leftUsers.Clear;

    internal static void RememberAsLeft(string nick)
    {
        if (StaticIdentifiers.StringContains(UserSettings.Instance.FriendListForChat, nick, separate)) leftUsers.Add(nick);
    }

    /// <summary>The first names of a list.</summary>
    public static string GetMaxUsers(string? users, string separ, int max_users) =>
        Records.List(Records.Items(users, separ).Take(max_users), separ);
}
