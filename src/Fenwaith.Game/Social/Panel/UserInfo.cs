namespace Fenwaith.Game;

/// <summary>A row in a list of players.</summary>
/// <param name="ActualState">Whether the player is online, in a battle or offline, as a constant of <see
/// cref="StaticIdentifiers"/>.</param>
/// <param name="Remark">A remark that is shown next to the player's name, such as "in battle".</param>
/// <param name="HasEndButton">Whether the row has a button to end or decline something, such as a private chat.</param>
/// <param name="Role">The player's rank in their clan, one of <see cref="ClanRoles"/>. 0 in lists that don't show it.</param>
/// <param name="IsInTeam">Whether the player fights in the next clan war.</param>
/// <param name="IsBlocked">Whether the row belongs to the list of blocked players, which doesn't show whether they are online.</param>
public sealed record UserInfo(
    string UserName, string ActualState, Phrase? Remark = null,
    bool IsWaiting = false, bool HasEndButton = false, int Role = 0, bool IsInTeam = false, bool IsBlocked = false)
{
    public static UserInfo Create(string nick)
    {
        var state = GetState(nick);
        return new(nick, state, state == StaticIdentifiers.BUSY ? UiText.InBattle : null);
    }

    private static string GetState(string nick)
    {
        if (LobbyRoom.Contains(nick)) return StaticIdentifiers.ONLINE;
        return Social.Instance.PlayerActivity.IsBusy(nick) ? StaticIdentifiers.BUSY : StaticIdentifiers.OFFLINE;
    }

    public int RankSortOrder =>
        Role switch { ClanRoles.General => 0, ClanRoles.Commander => 1, ClanRoles.Recruiter => 2, _ => 3 };

    /// <summary>Sorts players by presence: online, in a battle, offline.</summary>
    public int Order => ActualState switch { StaticIdentifiers.ONLINE => 0, StaticIdentifiers.BUSY => 1, _ => 2 };
}
