using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Lists of friends and of blocked players.</summary>
public static class UserRelations
{
    /// <summary>Follows every nickname in a list.</summary>
    public const string separate = Separator.Record;
    public const int MaxFriends = 20, MaxBlacklist = 10;

    /// <summary>The first names of a list.</summary>
    public static string GetMaxUsers(string? users, string separ, int max_users) =>
        Records.List(Records.Items(users, separ).Take(max_users), separ);
}
