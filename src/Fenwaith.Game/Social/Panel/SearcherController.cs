using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The lists in the chat panel. All of them contain players, except for the list of notifications.</summary>
public enum ListType { Finder, FriendList, BlackList, PrivateList, PlatoonList, ClanList, NotificationList, None }

/// <summary>An invited player, and whether they have sent a message yet.</summary>
public sealed class UserMessage(string userName)
{
    public string UserName => userName;
    public bool HasMessage { get; private set; }

    public void ReqievedMessage() => HasMessage = true;
}

/// <summary>
/// Shows one of several lists of players, with buttons for the selected player and one that returns to the previous list. Players who are
/// invited there appear in a second or third panel of this kind. Only a test scene contains such panels.
/// </summary>
public sealed partial class SearcherController : Component
{
    private const int MaxPreviousLists = 3, MinSearchLength = 3;

    /// <summary>The list that is shown at first.</summary>
    public ListType DefaultList { get; init; }

    /// <summary>Text field for the search.</summary>
    public required TextEntry Browser { get; init; }
    public required Node BackButton { get; init; }
    public required Label BackButtonText { get; init; }

    /// <summary>The buttons that are shown with each list.</summary>
    public required IReadOnlyDictionary<ListType, Node> Buttons { get; init; }

    /// <summary>The panel that lists the players who were invited to a private chat.</summary>
    public SearcherController? PrivateSearcherController { get; init; }

    /// <summary>The panel that lists the players who were invited to a platoon.</summary>
    public SearcherController? PlatoonSearcherController { get; init; }

    /// <summary>Shows the players in <see cref="Nicks"/>. The buttons act on the player who is selected here.</summary>
    public required UserList UserList { get; init; }

    private readonly UserSettings _profile = UserSettings.Instance;
    private readonly Social _social = Social.Instance;
    private readonly List<ListType> _previousLists = [];
    private readonly List<string> _nicks = [];

    public ListType ActualList { get; private set; }
    public IReadOnlyList<string> Nicks => _nicks;

    /// <summary>Invited players who haven't been added to the list yet.</summary>
    private List<UserMessage> InvitedPlayers { get; } = [];

    public override void OnStarted() => OpenList(DefaultList);

    // ---- lists ----

    private void OpenList(ListType list)
    {
        if (list == ListType.None) return;
        if (list != ActualList)
        {
            if (_previousLists.Count >= MaxPreviousLists) _previousLists.RemoveAt(0);
            _previousLists.Add(ActualList);
        }
        Show(list);
    }

    /// <summary>Returns to the previous list. If that was a search, searches again.</summary>
    private void GoBack()
    {
        if (_previousLists is not [.., var previousList]) return;
        if (previousList == ListType.Finder)
        {
            Search();
            return;
        }
        _previousLists[^1] = ActualList; // another click returns to the list that the player is leaving now
        Show(previousList);
    }

    private void Show(ListType list)
    {
        var keepsNicks = list == ListType.PrivateList && list == ActualList; // invited players are added to those in the list
        if (!keepsNicks) ClearNicks();
        ActualList = list;
        AddNicks(GetStoredNicks(list));
        if (list is ListType.PrivateList or ListType.PlatoonList) ListInvitedPlayers();
        foreach (var (buttonList, buttonPanel) in Buttons) buttonPanel.IsOn = buttonList == list;
        ShowBackButton();
    }

    private string[] GetStoredNicks(ListType list) => list switch
    {
        ListType.FriendList => Records.SplitRecords(_profile.FriendListForChat),
        ListType.BlackList => Records.SplitRecords(_profile.BlackListForChat),
        ListType.ClanList => Records.SplitRecords(_profile.ClanListListForChat),
        _ => [],
    };

    private void AddNicks(IEnumerable<string> nicks)
    {
        _nicks.AddRange(nicks.Where(nick => nick != _social.Messenger.OwnNick));
        UserList.Refresh();
    }

    private void ClearNicks()
    {
        _nicks.Clear();
        UserList.SelectPlayer("");
    }

    private void ListInvitedPlayers()
    {
        AddNicks(InvitedPlayers.Select(static player => player.UserName));
        InvitedPlayers.Clear();
    }

    private void ShowBackButton()
    {
        BackButton.IsOn = _previousLists.Count > 0;
        if (_previousLists is not [.., var previousList]) return;
        BackButtonText.Text = previousList switch
        {
            ListType.BlackList => "Back to blacklist",
            ListType.FriendList => "Back to friendlist",
            ListType.Finder => $"Back to searcher({Browser.Text})",
            ListType.PrivateList => "Back to private list",
            ListType.ClanList => "Back to clan list",
            ListType.PlatoonList => "Back to platoon list",
            _ => BackButtonText.Text,
        };
    }

    // ---- buttons ----

    public void Search()
    {
        var searchText = Browser.Text.Trim();
        if (ActualList == ListType.PlatoonList) _social.Notices.InOpenTab.ShowRefusal(UiText.NotInPlatoonWindow);
        else if (searchText.Length >= MinSearchLength)
        {
            OpenList(ListType.Finder);
            BackEndManager.Instance?.Players.FindNicks(searchText, AddNicks);
        }
    }

    public void SendPrivateRequest() =>
        InviteSelectedPlayer(_social.PrivateChats.Request, PrivateSearcherController, ListType.PrivateList);
    public void SendPlatoonRequest() =>
        InviteSelectedPlayer(_social.PlatoonInvitations.Invite, PlatoonSearcherController, ListType.PlatoonList);

    private void InviteSelectedPlayer(Action<string> sendInvitation, SearcherController? panel, ListType list)
    {
        if (!UserList.HasSelection) return;
        sendInvitation(UserList.SelectedUser);
        panel?.InvitedPlayers.Add(new(UserList.SelectedUser));
        panel?.OpenList(list);
    }

    public void AddToFriendList() => ApplyToSelectedPlayer(_social.Contacts.AddFriend);
    public void AddToBlackList() => ApplyToSelectedPlayer(_social.Contacts.Block);

    /// <summary>Removes the selected player from the list that is shown.</summary>
    public void RemoveFromList() => ApplyToSelectedPlayer(nick =>
    {
        if (ActualList == ListType.FriendList) _social.Contacts.RemoveFriend(nick);
        else if (ActualList == ListType.BlackList) _social.Contacts.Unblock(nick);
        else if (ActualList == ListType.ClanList)
            _profile.ClanListListForChat = Records.JoinRecords(GetStoredNicks(ListType.ClanList).Except([nick]));
    });

    private void ApplyToSelectedPlayer(Action<string> action)
    {
        if (!UserList.HasSelection) return;
        action(UserList.SelectedUser);
        OpenList(ActualList);
    }
}
