namespace Fenwaith.Game;

/// <summary>A list of players, one of whom can be selected. It updates itself several times a second.</summary>
public sealed class UserList : Component
{
    private const double UpdateIntervalSeconds = 0.2;

    private readonly PresenceNotices _presenceNotices = new(Social.Instance.Notices);
    private IReadOnlyList<UserInfo> _users = [];
    private string _selectedNick = ""; // from the time of the selection
    private double _nextUpdateTime;

    public required RowList Rows { get; init; }
    public required Func<IEnumerable<UserInfo>> GetPlayers { get; init; }

    /// <summary>Current nick of the selected player, who may have changed it since. Empty if none is selected.</summary>
    public string SelectedUser => Nicknames.GetCurrentNick(_selectedNick);

    /// <summary>Whether a player is selected. Always false while the list is hidden because it is empty.</summary>
    public bool HasSelection => SelectedUser != "" && Node.IsOn;

    public UserInfo this[int rowIndex] => _users[rowIndex];

    public void OnClick(int rowIndex)
    {
        var nick = _users[rowIndex].UserName;
        SelectPlayer(nick == SelectedUser ? "" : nick);
    }

    public void Refresh() => SelectPlayer(SelectedUser);

    /// <param name="nick">The player's nick, or an empty string to select nobody.</param>
    public void SelectPlayer(string nick)
    {
        _selectedNick = nick;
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
        ShowUsers(users);
    }

    /// <summary>Returns the row in which a player is currently shown. New players are added at the end.</summary>
    private int GetRowIndex(UserInfo user)
    {
        for (var rowIndex = 0; rowIndex < _users.Count; rowIndex++)
            if (_users[rowIndex].UserName == user.UserName) return rowIndex;
        return _users.Count;
    }

    private void ShowUsers(UserInfo[] users)
    {
        var hasLostSelection = HasSelection && !Array.Exists(users, user => user.UserName == SelectedUser);
        if (!hasLostSelection && users.SequenceEqual(_users)) return;
        if (hasLostSelection) _selectedNick = "";
        _users = users;
        Rows.Show(users.Length);
    }
}
