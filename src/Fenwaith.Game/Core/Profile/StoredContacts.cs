using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>
/// The nicknames of the players that the player knows, as stored in the profile. Each nickname is followed by a
/// separator. New ones are added at the front, so the oldest are removed when a list is full.
/// </summary>
public sealed class StoredContacts(ProfileStore store)
{
    public string Friends
    {
        get => LimitFriends(store.ReadString(Keys.Friends, ""));
        set => store.WriteString(Keys.Friends, LimitFriends(value));
    }

    public string BlockedPlayers
    {
        get => LimitBlockedPlayers(store.ReadString(Keys.BlockedPlayers, ""));
        set => store.WriteString(Keys.BlockedPlayers, LimitBlockedPlayers(value));
    }

    public string ClanMembers
    {
        get => store.ReadString(Keys.ClanMemberNicks, "");
        set => store.WriteString(Keys.ClanMemberNicks, value);
    }

    internal static string LimitFriends(string nicks) => Limit(nicks, Contacts.MaxFriends);
    internal static string LimitBlockedPlayers(string nicks) => Limit(nicks, Contacts.MaxBlocked);

    /// <summary>Returns the first entries of a list. Leaves out entries that are too long to be nicknames.</summary>
    internal static string Limit(string? nicks, int maxNicks, string separator = Separator.Record)
    {
        var validNicks = Records.SplitRecords(nicks, separator).Where(static nick => nick.Length <= TextRules.MaxClanNickLength);
        return Records.JoinRecords(validNicks.Take(maxNicks), separator);
    }
}
