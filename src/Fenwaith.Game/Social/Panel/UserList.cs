namespace Fenwaith.Game;

/// <summary>A list of players, one of whom can be selected. It updates itself several times a second.</summary>
public sealed class UserList : Component
{
    private const double UpdateIntervalSeconds = 0.2;

    public required RowList Rows { get; init; }
    public required Func<IEnumerable<UserInfo>> GetPlayers { get; init; }

    private readonly PresenceNotices _presenceNotices = new(Social.Instance.Notices);
    private IReadOnlyList<UserInfo> _users = [];
    private double _nextUpdateTime;

    /// <summary>Current nick of the selected player, who may have changed it since. Empty if none is selected.</summary>
    public string SelectedUser { get => Nicknames.GetCurrentNick(field); private set; } = "";

    /// <summary>Whether a player is selected. Always false while the list is hidden because it is empty.</summary>
    public bool HasSelection => SelectedUser != "" && Node.IsOn;

    public UserInfo this[int rowIndex] => _users[rowIndex];

    public void OnClick(int rowIndex) => SelectPlayer(SelectedUser == _users[rowIndex].UserName ? "" : _users[rowIndex].UserName);

    public void Refresh() => SelectPlayer(SelectedUser);

    public void SelectPlayer(string nick)
    {
        SelectedUser = nick;
        Rows.Show(_users.Count);
        _nextUpdateTime = 0;
    }

    public override void OnFrame()
    {
        if (Clock.Now < _nextUpdateTime) return;
        _nextUpdateTime = Clock.Now + UpdateIntervalSeconds;
        var users = GetPlayers().ToArray();
        // While the pointer is over the list, the rows keep their order, so that the player doesn't click the wrong one.
        if (Rows.Node.Area.Contains(Controls.Pointer)) users = [.. users.OrderBy(GetRowIndex)];
        if (ChatPanelController.Instance is { IsOpen: true })
            _presenceNotices.Update(users, isPlayerOnline: ChatManager.Instance is { IsOffline: false });
        var hasLostSelection = HasSelection && !Array.Exists(users, user => user.UserName == SelectedUser);
        if (!hasLostSelection && users.SequenceEqual(_users)) return;
        if (hasLostSelection) SelectedUser = "";
        _users = users;
        Rows.Show(users.Length);
    }

    /// <summary>Returns the row in which a player is currently shown. New players are added at the end.</summary>
    private int GetRowIndex(UserInfo user)
    {
        for (var rowIndex = 0; rowIndex < _users.Count; rowIndex++)
            if (_users[rowIndex].UserName == user.UserName) return rowIndex;
        return _users.Count;
    }
}

/// <summary>A row in a list of players.</summary>
/// <param name="ActualState">Whether the player is online, in a battle or offline, as a constant of <see
/// cref="StaticIdentifiers"/>.</param>
/// <param name="Remark">A remark that is shown next to the player's name, such as "in battle".</param>
/// <param name="IsWaiting">Whether this player is waiting for an answer.</param>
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

    /// <summary>Sorts clan members by rank, highest first.</summary>
    public int RankSortOrder => Role switch { ClanRoles.General => 0, ClanRoles.Commander => 1, ClanRoles.Recruiter => 2, _ => 3 };

    /// <summary>Sorts players by presence: online, in a battle, offline.</summary>
    public int Order => ActualState switch { StaticIdentifiers.ONLINE => 0, StaticIdentifiers.BUSY => 1, _ => 2 };
}
