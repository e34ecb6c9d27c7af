namespace Fenwaith.Game;

/// <summary>A list of players, one of whom can be selected. It updates itself several times a second.</summary>
public sealed class UserList : Component
{
    private const double UpdateIntervalSeconds = 0.2;

    public required RowList Rows { get; init; }
    public required Func<IEnumerable<UserInfo>> Source { get; init; }

    private readonly PresenceNotices _presence = new();
    private IReadOnlyList<UserInfo> _users = [];
    private double _nextUpdate;

    /// <summary>Nick of the selected player, or empty if none is selected.</summary>
    public string SelectedUser { get => Nicks.GetCurrent(field); private set; } = "";

    /// <summary>Whether a player is selected. Always false while the list is hidden because it is empty.</summary>
    public bool HasSelection => SelectedUser != "" && Node.IsOn;

    public UserInfo this[int number] => _users[number];

    public void OnClick(int number) => Choose(SelectedUser == _users[number].UserName ? "" : _users[number].UserName);

    /// <summary>Updates the list without waiting for the next interval.</summary>
    public void Refresh() => Choose(SelectedUser);

    public void Choose(string nick)
    {
        SelectedUser = nick;
        Rows.Show(_users.Count);
        _nextUpdate = 0;
    }

    public override void Frame()
    {
        if (Clock.Now < _nextUpdate) return;
        _nextUpdate = Clock.Now + UpdateIntervalSeconds;
        var users = Source().ToArray();
        // While the pointer is over the list, the rows keep their order, so that the player doesn't click the wrong one.
        if (Rows.Node.Area.Contains(Controls.Pointer)) users = [.. users.OrderBy(GetRow)];
        if (ChatPanelController.Instatce is { ShowNow: true }) _presence.UpdateStates(users);
        if (HasSelection && !Array.Exists(users, user => user.UserName == SelectedUser)) SelectedUser = "";
        else if (users.SequenceEqual(_users)) return;
        _users = users;
        Rows.Show(users.Length);
    }

    /// <summary>Returns the row in which a player is currently shown. New players are added at the end.</summary>
    private int GetRow(UserInfo user)
    {
        for (var place = 0; place < _users.Count; place++)
            if (_users[place].UserName == user.UserName) return place;
        return _users.Count;
    }
}
