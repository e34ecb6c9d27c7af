namespace Fenwaith.Game;

/// <summary>Shows a list of players, such as friends or search results, with buttons for the selected player.</summary>
/// <remarks>Only a test scene has such panels, because the chat panel shows these lists in its tabs.</remarks>
public class PlayerListPanel : Component
{
    private const int MinSearchLength = 3;

    private readonly UserSettings _profile = UserSettings.Instance;
    private readonly Social _social = Social.Instance;
    private readonly List<string> _nicks = [];

    /// <summary>The list to which the back button returns. Null until a list other than the search has been opened.</summary>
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

    /// <summary>Nicknames of the players in the current list.</summary>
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

    public void GoBack()
    {
        if (_previousList == ListType.Finder) Search();
        else if (_previousList is { } previousList) Open(previousList);
    }

    private void Show(ListType list)
    {
        var isPrivateListOpen = list == ListType.PrivateList && list == CurrentList;
        if (!isPrivateListOpen) ClearNicks(); // otherwise, invited players are added to those in the list
        CurrentList = list;

        AddNicks(GetStoredNicks(list));
        if (list is ListType.PrivateList or ListType.PlatoonList)
        {
            AddNicks(InvitedPlayers.Select(static player => player.UserName));
            InvitedPlayers.Clear();
        }

        foreach (var (buttonList, buttons) in Buttons) buttons.IsOn = buttonList == list;
        ShowBackButton();
    }

    private void ShowBackButton()
    {
        BackButton.IsOn = _previousList != null;
        BackButtonText.Text = _previousList switch
        {
            ListType.Finder => $"Back to searcher({SearchEntry.Text})",
            ListType.FriendList => "Back to friendlist",
            ListType.BlackList => "Back to blacklist",
            ListType.PrivateList => "Back to private list",
            ListType.PlatoonList => "Back to platoon list",
            ListType.ClanList => "Back to clan list",
            _ => BackButtonText.Text,
        };
    }

    /// <summary>Returns the players in a list that the profile contains. The other lists are filled later.</summary>
    private string[] GetStoredNicks(ListType list) => list switch
    {
        ListType.FriendList => Records.SplitRecords(_profile.Contacts.Friends),
        ListType.BlackList => Records.SplitRecords(_profile.Contacts.BlockedPlayers),
        ListType.ClanList => Records.SplitRecords(_profile.Contacts.ClanMembers),
        _ => [],
    };

    protected void AddNicks(IEnumerable<string> nicks)
    {
        _nicks.AddRange(nicks.Where(nick => nick != _social.Messenger.OwnNick));
        UserList.Refresh();
    }

    protected void ClearNicks()
    {
        _nicks.Clear();
        UserList.SelectPlayer(""); // selects nobody
    }

    public void SendPrivateRequest() =>
        InviteSelectedPlayer(_social.PrivateChats.Request, PrivateChatPanel, ListType.PrivateList);
    public void SendPlatoonRequest() =>
        InviteSelectedPlayer(_social.PlatoonActions.Invitations.Invite, PlatoonPanel, ListType.PlatoonList);

    private void InviteSelectedPlayer(Action<string> sendInvitation, PlayerListPanel? panel, ListType list)
    {
        if (!UserList.HasSelection) return;
        sendInvitation(UserList.SelectedUser);
        panel?.InvitedPlayers.Add(new(UserList.SelectedUser));
        panel?.Open(list);
    }

    public void AddToFriendList() => ChangeLists(_social.Contacts.AddFriend);
    public void AddToBlackList() => ChangeLists(_social.Contacts.Block);

    public void RemoveFromList() => ChangeLists(nick =>
    {
        if (CurrentList == ListType.FriendList) _social.Contacts.RemoveFriend(nick);
        if (CurrentList == ListType.BlackList) _social.Contacts.Unblock(nick);
        if (CurrentList == ListType.ClanList)
            _profile.Contacts.ClanMembers = Records.JoinRecords(GetStoredNicks(CurrentList).Except([nick]));
    });

    private void ChangeLists(Action<string> action)
    {
        if (!UserList.HasSelection) return;
        action(UserList.SelectedUser);
        Open(CurrentList);
    }
}
