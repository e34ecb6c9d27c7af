using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Shows one of several lists of players, with a button that returns to the previous list. Only used by the test scene "Searcher".
/// </summary>
public sealed class SearcherController : Component
{
    private const int MaxPrevPositions = 3, MinSearchLength = 3;

    public ListType DefaultList { get; init; }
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

    private readonly List<ListType> _previousLists = [];
    private readonly List<string> _nicks = [];

    public ListType ActualList { get; private set; }
    public IReadOnlyList<string> Nicks => _nicks;

    /// <summary>Invited players who haven't been added to the list yet.</summary>
    public List<UserMessage> TmpUserCollection { get; } = [];

    public override void OnStarted() => CheckList(DefaultList);

    // ---- lists ----

    public void RefreshList() => CheckList(ActualList);

    public void CheckList(ListType listType)
    {
        if (listType == ListType.None) return;
        if (listType != ActualList)
        {
            if (_previousLists.Count >= MaxPrevPositions) _previousLists.RemoveAt(0);
            _previousLists.Add(ActualList);
        }
        Show(listType);
    }

    /// <summary>Returns to the previous list. If that was a search, searches again.</summary>
    public void BackList()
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

    private void Show(ListType listType)
    {
        if (listType != ActualList || listType != ListType.PrivateList) ClearUserCollection();
        ActualList = listType;
        PasteUsers(GetStoredNicks(listType));
        if (listType is ListType.PrivateList or ListType.PlatoonList) GetTempUserCollection();
        foreach (var (buttonListType, buttonPanel) in Buttons) buttonPanel.IsOn = buttonListType == listType;
        ShowBackButton();
    }

    private static string GetStoredNicks(ListType listType) => listType switch
    {
        ListType.FriendList => UserSettings.Instance.FriendListForChat,
        ListType.BlackList => UserSettings.Instance.BlackListForChat,
        ListType.ClanList => UserSettings.Instance.ClanListListForChat,
        _ => "",
    };

    public void PasteUsers(string users)
    {
        _nicks.AddRange(Records.SplitRecords(users).Where(static nick => nick != ChatManager.OwnName));
        UserList.Refresh();
    }

    public void ClearUserCollection()
    {
        _nicks.Clear();
        UserList.SelectPlayer("");
    }

    public void SendMessageInTempCollection(string user_name) =>
        TmpUserCollection.Find(user => user.UserName == user_name)?.ReqievedMessage();

    private void GetTempUserCollection()
    {
        PasteUsers(Records.JoinRecords(TmpUserCollection.Select(static user => user.UserName)));
        TmpUserCollection.Clear();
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
        if (ActualList == ListType.PlatoonList) Social.Instance.Notices.InOpenTab.ShowRefusal(UiText.NotInPlatoonWindow);
        else if (searchText.Length >= MinSearchLength)
        {
            CheckList(ListType.Finder);
            BackEndManager.Instance?.Players.FindNicks(searchText, nicks => PasteUsers(Records.JoinRecords(nicks)));
        }
    }

    public void SendPrivateRequest() =>
        InviteSelectedPlayer(Social.Instance.PrivateChats.Request, PrivateSearcherController, ListType.PrivateList);
    public void SendPlatoonRequest() =>
        InviteSelectedPlayer(Social.Instance.PlatoonInvitations.Invite, PlatoonSearcherController, ListType.PlatoonList);

    private void InviteSelectedPlayer(Action<string> sendInvitation, SearcherController? targetController, ListType listType)
    {
        if (!UserList.HasSelection) return;
        sendInvitation(UserList.SelectedUser);
        targetController?.TmpUserCollection.Add(new(UserList.SelectedUser));
        targetController?.CheckList(listType);
    }

    public void AddToFriendList() => ApplyToSelectedPlayer(Social.Instance.Contacts.AddFriend);
    public void AddToBlackList() => ApplyToSelectedPlayer(Social.Instance.Contacts.Block);

    /// <summary>Removes the selected player from the list that is shown.</summary>
    public void RemoveFromList() => ApplyToSelectedPlayer(nick =>
    {
        if (ActualList == ListType.FriendList) Social.Instance.Contacts.RemoveFriend(nick);
        else if (ActualList == ListType.BlackList) Social.Instance.Contacts.Unblock(nick);
        else if (ActualList == ListType.ClanList)
        {
            var otherNicks = Records.SplitRecords(UserSettings.Instance.ClanListListForChat).Except([nick]);
            UserSettings.Instance.ClanListListForChat = Records.JoinRecords(otherNicks);
        }
    });

    private void ApplyToSelectedPlayer(Action<string> action)
    {
        if (!UserList.HasSelection) return;
        action(UserList.SelectedUser);
        RefreshList();
    }
}
