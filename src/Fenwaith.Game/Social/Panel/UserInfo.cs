using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A player as shown in a row of a list.</summary>
/// <param name="ActualState">Whether the player is online, in battle or offline; a constant of <see cref="StaticIdentifiers"/>.</param>
/// <param name="Note">A remark next to the name, such as "in battle".</param>
/// <param name="IsWaiting">Whether the player is waiting for an answer.</param>
/// <param name="CanBeDenied">Whether the row has a cross that ends or declines what the row represents, such as a chat.</param>
/// <param name="Role">Rank in the player's clan, one of <see cref="ClanRoles"/>; 0 in lists where it doesn't matter.</param>
/// <param name="IsInTeam">Whether the player fights in the clan's next war.</param>
/// <param name="IsBlocked">Whether the row belongs to the list of blocked players, which doesn't show their state.</param>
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

    /// <summary>Sorts by rank: general, commanders, recruiters, soldiers.</summary>
    public int RankOrder => Role switch { ClanRoles.General => 0, ClanRoles.Commander => 1, ClanRoles.Recruiter => 2, _ => 3 };

    /// <summary>Sorts by state: online, in battle, offline.</summary>
    public int Order => ActualState switch { StaticIdentifiers.ONLINE => 0, StaticIdentifiers.BUSY => 1, _ => 2 };
}
