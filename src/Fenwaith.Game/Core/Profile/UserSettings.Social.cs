using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>Friends, blocked players, the clan and messages.</summary>
public sealed partial class UserSettings
{
    // Lists of nicknames, each followed by the separator that UserRelations defines. New names are added at the front, so the oldest are
    // removed when a list is full.
    public string FriendListForChat
    {
        get => LimitFriendList(GetString(Keys.FriendListForChat));
        set => Set(Keys.FriendListForChat, LimitFriendList(value));
    }

    public string BlackListForChat
    {
        get => LimitBlacklist(GetString(Keys.BlackListForChat));
        set => Set(Keys.BlackListForChat, LimitBlacklist(value));
    }

    public string IgnoreListForChat { get => GetString(Keys.IgnoreListForChat); set => Set(Keys.IgnoreListForChat, value); }
    public string ClanListListForChat { get => GetString(Keys.ClanListListForChat); set => Set(Keys.ClanListListForChat, value); }
    public string FriendForTeamPlay { get => GetString(Keys.FriendForTeamPlay); set => Set(Keys.FriendForTeamPlay, value); }

    // Tag of the player's clan, and messages that the player has read or can see
    public string ClanTag { get => GetString(Keys.ShortcutClan); set => Set(Keys.ShortcutClan, value); }
    public string ReadMessages { get => GetString(Keys.ReadMessages); set => Set(Keys.ReadMessages, value); }
    public string VisibleMessages { get => GetString(Keys.VisibleMessages); set => Set(Keys.VisibleMessages, value); }

    // Unencrypted preferences, which backups don't include
    public string RoomName { get => Preferences.GetText(Keys.RoomName); set => Preferences.Set(Keys.RoomName, value); }

    public string ChatUsedBeforeTrolling
    {
        get => Preferences.GetText(Keys.ChatUsedBeforeTrolling);
        set => Preferences.Set(Keys.ChatUsedBeforeTrolling, value);
    }

    /// <summary>Adds the clan's tag to a nickname, as other players see it in a battle.</summary>
    public string CreateClanNick(string nick)
    {
        var hasClan = Preferences.GetInteger(Keys.IsActiveClanKey, 1) != 0 && ClanTag != "";
        return hasClan ? $"{nick}[{ClanTag}]" : nick;
    }

    internal static string LimitFriendList(string names) =>
        UserRelations.GetMaxUsers(names, UserRelations.separate, UserRelations.MaxFriends);

    internal static string LimitBlacklist(string names) =>
        UserRelations.GetMaxUsers(names, UserRelations.separate, UserRelations.MaxBlacklist);
}
