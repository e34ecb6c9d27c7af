namespace Fenwaith.Game;

/// <summary>A player as his row in a list shows him.</summary>
/// <param name="ActualState">What he is doing, in the words of <see cref="StaticIdentifiers"/>.</param>
/// <param name="Note">What sets him apart.</param>
/// <param name="IsWaiting">He waits for an answer.</param>
/// <param name="CanBeDenied">The row has a cross that ends what it stands for.</param>
public sealed record UserInfo(string UserName, string ActualState, Phrase? Note = null, bool IsWaiting = false, bool CanBeDenied = false)
{
    public static UserInfo Of(string nick)
    {
        var state = ChatManager.UserIsOnline(nick) ? StaticIdentifiers.ONLINE
            : (UserRelations.BusyFriends.Contains(nick) || UserRelations.BusyClanMembers.Contains(nick)) && !UserRelations.leftUsers.Contains(nick) ? StaticIdentifiers.BUSY
            : StaticIdentifiers.OFFLINE;
        return new(nick, state, state == StaticIdentifiers.BUSY ? Words.InBattle : null);
    }

    /// <summary>Whoever can answer comes first.</summary>
    public int Order => ActualState switch { StaticIdentifiers.ONLINE => 0, StaticIdentifiers.BUSY => 1, _ => 2 };
}
