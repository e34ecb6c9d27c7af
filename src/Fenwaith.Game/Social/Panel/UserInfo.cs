using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A player as his row in a list shows him.</summary>
/// <param name="ActualState">What he is doing, in the words of <see cref="StaticIdentifiers"/>.</param>
/// <param name="Note">What sets him apart.</param>
/// <param name="IsWaiting">He waits for an answer.</param>
/// <param name="CanBeDenied">The row has a cross that ends what it stands for.</param>
/// <param name="Role">His rank in the player's clan, one of <see cref="ClanRoles"/>; 0 where it doesn't matter.</param>
/// <param name="IsInTeam">He fights in the clan's next war.</param>
/// <param name="IsBlocked">He stands in the list of blocked players, where it doesn't matter what he is doing.</param>
public sealed record UserInfo(
    string UserName, string ActualState, Phrase? Note = null,
    bool IsWaiting = false, bool CanBeDenied = false, int Role = 0, bool IsInTeam = false, bool IsBlocked = false)
{
    public static UserInfo Of(string nick)
    {
        var state = StateOf(nick);
        return new(nick, state, state == StaticIdentifiers.BUSY ? Words.InBattle : null);
    }

    private static string StateOf(string nick)
    {
        if (ChatManager.UserIsOnline(nick)) return StaticIdentifiers.ONLINE;
        var wasInBattle = UserRelations.BusyFriends.Contains(nick) || UserRelations.BusyClanMembers.Contains(nick);
        return wasInBattle && !UserRelations.leftUsers.Contains(nick) ? StaticIdentifiers.BUSY : StaticIdentifiers.OFFLINE;
    }

    /// <summary>The general comes first, then commanders, recruiters and soldiers.</summary>
    public int RankOrder => Role switch { ClanRoles.General => 0, ClanRoles.Commander => 1, ClanRoles.Recruiter => 2, _ => 3 };

    /// <summary>Whoever can answer comes first.</summary>
    public int Order => ActualState switch { StaticIdentifiers.ONLINE => 0, StaticIdentifiers.BUSY => 1, _ => 2 };
}
