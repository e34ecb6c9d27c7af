namespace Fenwaith.Game;

/// <summary>The lists in the chat panel. All of them contain players, except for the list of notifications.</summary>
public enum ListType { Finder, FriendList, BlackList, PrivateList, PlatoonList, ClanList, NotificationList, None }

/// <summary>Shows one of several lists of players, with buttons for the selected one. Only a test scene has such panels.</summary>
public class PlayerListPanel : Component
{
    private const int MinSearchLength = 3;

    private readonly UserSettings _profile = UserSettings.Instance;
    private readonly Social _social = Social.Instance;
    private readonly List<string> _nicks = [];

    /// <summary>The list from which the player has come, and to which the back button returns. Null for the first one.</summary>
    private ListType? _previousList;

    public ListType DefaultList { get; init; }

    public required TextEntry SearchEntry { get; init; }
    public required Node BackButton { get; init; }
    public required Label BackButtonText { get; init; }

    /// <summary>For each list, the node with the buttons that act on its selected player.</summary>
    public required IReadOnlyDictionary<ListType, Node> Buttons { get; init; }

    public PlayerListPanel? PrivateChatPanel { get; init; }
    public PlayerListPanel? PlatoonPanel { get; init; }

    /// <summary>Shows the players in <see cref="Nicks"/>. The buttons act on the player who is selected here.</summary>
    public required UserList UserList { get; init; }

    public ListType CurrentList { get; private set; }
    public IReadOnlyList<string> Nicks => _nicks;

    /// <summary>Players who were invited in another panel, and haven't been added to this panel's list yet.</summary>
    protected List<UserMessage> InvitedPlayers { get; } = [];

    public override void OnStarted() => Open(DefaultList);

    public void Open(ListType list)
    {
        if (list == ListType.None) return;
        if (list != CurrentList) _previousList = CurrentList;
        Show(list);
    }

    /// <summary>Returns to the previous list. If that was a search, searches again.</summary>
    public void GoBack()
    {
        if (_previousList == ListType.Finder) Search();
        else if (_previousList is { } previousList) Open(previousList);
    }

    private void Show(ListType list)
    {
        var keepsNicks = list == ListType.PrivateList && list == CurrentList; // invited players are added to those in the list
        if (!keepsNicks) ClearNicks();
        CurrentList = list;
        AddNicks(Records.SplitRecords(Describe(list).StoredNicks));
        if (list is ListType.PrivateList or ListType.PlatoonList)
        {
            AddNicks(InvitedPlayers.Select(static player => player.UserName));
            InvitedPlayers.Clear();
        }
        foreach (var (buttonList, buttons) in Buttons) buttons.IsOn = buttonList == list;
        BackButton.IsOn = _previousList != null;
        if (_previousList is { } previousList) BackButtonText.Text = Describe(previousList).BackText;
    }

    private PlayerList Describe(ListType list) => list switch
    {
        ListType.Finder => new($"Back to searcher({SearchEntry.Text})"),
        ListType.FriendList => new("Back to friendlist", _profile.FriendNicks, _social.Contacts.RemoveFriend),
        ListType.BlackList => new("Back to blacklist", _profile.BlockedNicks, _social.Contacts.Unblock),
        ListType.PrivateList => new("Back to private list"),
        ListType.PlatoonList => new("Back to platoon list"),
        ListType.ClanList => new("Back to clan list", _profile.ClanMemberNicks, RemoveClanMember),
        _ => new(BackButtonText.Text), // stays as it is
    };

    private void RemoveClanMember(string nick) =>
        _profile.ClanMemberNicks = Records.JoinRecords(Records.SplitRecords(_profile.ClanMemberNicks).Except([nick]));

    protected void AddNicks(IEnumerable<string> nicks)
    {
        _nicks.AddRange(nicks.Where(nick => nick != _social.Messenger.OwnNick));
        UserList.Refresh();
    }

    protected void ClearNicks()
    {
        _nicks.Clear();
        UserList.SelectPlayer("");
    }

    public void Search()
    {
        var searchText = SearchEntry.Text.Trim();
        if (CurrentList == ListType.PlatoonList) _social.Notices.InOpenTab.ShowRefusal(UiText.NotInPlatoonWindow);
        else if (searchText.Length >= MinSearchLength)
        {
            Open(ListType.Finder);
            _social.Contacts.FindPlayers(searchText, AddNicks);
        }
    }

    public void SendPrivateRequest() => InviteSelectedPlayer(_social.PrivateChats.Request, PrivateChatPanel, ListType.PrivateList);
    public void SendPlatoonRequest() => InviteSelectedPlayer(_social.PlatoonActions.Invitations.Invite, PlatoonPanel, ListType.PlatoonList);

    private void InviteSelectedPlayer(Action<string> sendInvitation, PlayerListPanel? panel, ListType list)
    {
        if (!UserList.HasSelection) return;
        sendInvitation(UserList.SelectedUser);
        panel?.InvitedPlayers.Add(new(UserList.SelectedUser));
        panel?.Open(list);
    }

    public void AddToFriendList() => ChangeLists(_social.Contacts.AddFriend);
    public void AddToBlackList() => ChangeLists(_social.Contacts.Block);
    public void RemoveFromList() => ChangeLists(nick => Describe(CurrentList).Remove?.Invoke(nick));

    /// <summary>Applies an action to the selected player, and shows the changed list.</summary>
    private void ChangeLists(Action<string> action)
    {
        if (!UserList.HasSelection) return;
        action(UserList.SelectedUser);
        Open(CurrentList);
    }

    /// <param name="StoredNicks">The players whom the profile lists, if it has this list.</param>
    private sealed record PlayerList(string BackText, string StoredNicks = "", Action<string>? Remove = null);
}
