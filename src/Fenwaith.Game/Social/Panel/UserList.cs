namespace Fenwaith.Game;

/// <summary>
/// A list of players, one of whom can be selected. It updates itself several times a second, so changes needn't be reported to it.
/// </summary>
public sealed class UserList : Component
{
    private const double SecondsBetweenLooks = 0.2;

    public required RowList Rows { get; init; }
    public required Func<IEnumerable<UserInfo>> Source { get; init; }

    private readonly PresenceNews _presence = new();
    private IReadOnlyList<UserInfo> _users = [];
    private double _next;

    /// <summary>Name of the selected player; empty if none is.</summary>
    public string ActualUser { get => Nicks.Now(field); private set; } = "";

    /// <summary>Whether a player is selected. In an empty list, which is hidden, nobody is.</summary>
    public bool HasActual => ActualUser != "" && Node.IsOn;

    public UserInfo this[int number] => _users[number];

    public void OnClick(int number) => Choose(ActualUser == _users[number].UserName ? "" : _users[number].UserName);

    /// <summary>Updates the list without waiting for the next interval.</summary>
    public void Refresh() => Choose(ActualUser);

    public void Choose(string nick)
    {
        ActualUser = nick;
        Rows.Show(_users.Count);
        _next = 0;
    }

    public override void Frame()
    {
        if (Clock.Now < _next) return;
        _next = Clock.Now + SecondsBetweenLooks;
        var users = Source().ToArray();
        // While the pointer is over the list, the rows keep their order, so that none moves away from under it.
        if (Rows.Node.Area.Contains(Controls.Pointer)) users = [.. users.OrderBy(PlaceOf)];
        if (ChatPanelController.Instatce is { ShowNow: true }) _presence.Look(users);
        if (HasActual && !Array.Exists(users, user => user.UserName == ActualUser)) ActualUser = "";
        else if (users.SequenceEqual(_users)) return;
        _users = users;
        Rows.Show(users.Length);
    }

    /// <summary>Current row of a player. New players go to the end.</summary>
    private int PlaceOf(UserInfo user)
    {
        for (var place = 0; place < _users.Count; place++)
            if (_users[place].UserName == user.UserName) return place;
        return _users.Count;
    }
}
