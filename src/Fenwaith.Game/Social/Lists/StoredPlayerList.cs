using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A list of players that is stored in the profile and on the server. The one who was added last comes first.</summary>
/// <param name="kind">Which list this is: friends or blocked players.</param>
internal sealed class StoredPlayerList(PlayerListKind kind, int maxPlayers, Messenger messenger, UserSettings profile)
{
    private string StoredNicks
    {
        get => kind == PlayerListKind.Friends ? profile.FriendListForChat : profile.BlackListForChat;
        set
        {
            if (kind == PlayerListKind.Friends) profile.FriendListForChat = value;
            else profile.BlackListForChat = value;
        }
    }

    /// <summary>The players' current nicknames, even if they had other ones when they were added.</summary>
    public IReadOnlyList<string> Nicks => [.. Records.SplitRecords(StoredNicks).Select(Nicknames.GetCurrentNick).Distinct()];

    public bool IsFull => Nicks.Count >= maxPlayers;

    public bool Contains(string nick) => Nicks.Contains(nick);
    public void Add(string nick) => Save([nick, .. Nicks]);
    public void Remove(string nick) => Save(Nicks.Except([nick]));

    /// <summary>Updates the stored list after some players have changed their nicknames.</summary>
    public void SaveNewNicks()
    {
        if (Records.JoinRecords(Nicks) != StoredNicks) Save(Nicks);
    }

    private void Save(IEnumerable<string> nicks)
    {
        StoredNicks = Records.JoinRecords(nicks);
        messenger.Server?.Players.SaveList(kind, StoredNicks);
    }
}
