namespace Fenwaith.Game;

/// <summary>Players in a column, of whom one may be chosen. It looks again several times a second, so nobody has to tell it.</summary>
public sealed class UserList : Component
{
    private const double SecondsBetweenLooks = 0.2;

    public required RowList Rows { get; init; }
    public required Func<IEnumerable<UserInfo>> Source { get; init; }

    private readonly PresenceNews _presence = new();
    private IReadOnlyList<UserInfo> _users = [];
    private double _next;

    /// <summary>The chosen player's name; empty when none is.</summary>
    public string ActualUser { get => Nicks.Now(field); private set; } = "";

    /// <summary>A list without anybody is hidden, and then nobody in it is chosen either.</summary>
    public bool HasActual => ActualUser != "" && Node.IsOn;

    public UserInfo this[int number] => _users[number];

    public void OnClick(int number) => Choose(ActualUser == _users[number].UserName ? "" : _users[number].UserName);

    /// <summary>Looks again at once.</summary>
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
        // Others come and go: nobody slips away from the pointer for that.
        if (Rows.Node.Area.Contains(Controls.Pointer)) users = [.. users.OrderBy(PlaceOf)];
        if (ChatPanelController.Instatce is { ShowNow: true }) _presence.Look(users);
        if (HasActual && !Array.Exists(users, user => user.UserName == ActualUser)) ActualUser = "";
        else if (users.SequenceEqual(_users)) return;
        _users = users;
        Rows.Show(users.Length);
    }

    /// <summary>Whoever is new stands behind the others.</summary>
    private int PlaceOf(UserInfo user)
    {
        for (var place = 0; place < _users.Count; place++)
            if (_users[place].UserName == user.UserName) return place;
        return _users.Count;
    }
}
