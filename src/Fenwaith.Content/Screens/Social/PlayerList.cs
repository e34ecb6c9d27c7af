using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>A list of friends, blocked players or search results, with buttons for the selected player.</summary>
internal sealed class PlayerList
{
    private const int MinSearchLength = 3;

    private enum PlayerGroup { Friends, BlockedPlayers, SearchResults }

    private readonly TextEntry _searchEntry = new() { MaxLength = TextRules.MaxNickLength };
    private readonly UserList _list;
    private readonly Node _groupControl;
    private PlayerGroup _shownGroup;
    private IReadOnlyList<string> _searchResults = [];

    private PlayerList()
    {
        _list = SocialElements.CreatePlayerList(() => GetShownPlayers().Select(CreateRow).OrderBy(static user => user.Order));
        _groupControl = InputControls.BuildSegmentedControl(0, index => ShowGroup((PlayerGroup)index), UiText.Friends, UiText.Blocked);
    }

    /// <param name="rules">The visibility rules of the tab that contains the list.</param>
    /// <param name="isForClan">Whether the list is for finding new members of a clan. Otherwise, it is for finding a partner for a
    /// platoon.</param>
    /// <param name="extraButtons">Additional buttons below the list.</param>
    public static Node Build(VisibilityRules rules, bool isForClan = false, params ReadOnlySpan<Node> extraButtons)
    {
        var list = new PlayerList();
        var header = list.BuildHeader(rules, isForClan ? UiText.FindMembers : UiText.NoFriendsYet);
        return SocialElements.BuildList(header, list._list.Node,
            [.. list.BuildInviteButtons(rules, isForClan), list.BuildFriendButtons(rules), .. extraButtons]);
    }

    private Node BuildHeader(VisibilityRules rules, Phrase advice) => Layout.Column().Gap(14).WithChildren(
        TextFields.BuildFieldWithButton(_searchEntry, UiText.FindPlayer, IconSet.Search, SearchPlayers),
        rules.ShowIf(() => _shownGroup != PlayerGroup.SearchResults, _groupControl),
        rules.ShowIf(() => _shownGroup == PlayerGroup.SearchResults,
            Buttons.BuildSecondaryButton(UiText.Friends, ShowFriends, IconSet.Left)),
        rules.ShowIf(() => IsEmpty(PlayerGroup.Friends),
            Layout.BuildWrappedText(GameServer.IsShared ? advice : UiText.NoOtherPlayers, color: Theme.MutedText)),
        rules.ShowIf(() => IsEmpty(PlayerGroup.BlockedPlayers), Layout.BuildWrappedText(UiText.NoBlockedPlayers, color: Theme.MutedText)));

    /// <summary>The buttons for platoon and clan. The one that the list is for is highlighted.</summary>
    private Node[] BuildInviteButtons(VisibilityRules rules, bool isForClan) =>
    [
        rules.ShowIf(() => CanInvite() && !isForClan,
            Buttons.BuildPrimaryButton(UiText.InviteToPlatoon, InviteToPlatoon, IconSet.Friends)),
        rules.ShowIf(() => CanInviteToClan() && isForClan, Buttons.BuildPrimaryButton(UiText.InviteToClan, InviteToClan, IconSet.Clan)),
        rules.ShowIf(() => CanInviteToClan() && !isForClan, Buttons.BuildSecondaryButton(UiText.InviteToClan, InviteToClan, IconSet.Clan)),
    ];

    private Node BuildFriendButtons(VisibilityRules rules) =>
        rules.ShowIf(() => _list.HasSelection, SocialElements.BuildSecondaryButtons(
            rules.ShowIf(() => !IsBlocked() && PublicChatTab.CanChatPrivately(), BuildButton(UiText.Chat, PublicChatTab.StartPrivateChat)),
            rules.ShowIf(() => !IsBlocked() && !IsFriend(), BuildButton(UiText.AddFriend, Social.Contacts.AddFriend)),
            rules.ShowIf(() => !IsBlocked() && IsFriend(), BuildButton(UiText.RemoveFriend, Social.Contacts.RemoveFriend)),
            rules.ShowIf(() => !IsBlocked(), BuildButton(UiText.Block, Social.Contacts.Block)),
            rules.ShowIf(IsBlocked, BuildButton(UiText.Unblock, Social.Contacts.Unblock))));

    private Node BuildButton(Phrase text, Action<string> action) =>
        Buttons.BuildSecondaryButton(text, () => action(_list.SelectedUser));

    // ---- the selected player ----

    private bool IsFriend() => Social.Contacts.IsFriend(_list.SelectedUser);
    private bool IsBlocked() => Social.Contacts.IsBlocked(_list.SelectedUser);
    private bool CanInvite() => _list.HasSelection && !IsBlocked();
    private bool CanInviteToClan() =>
        CanInvite() && Social.Clan.OwnMember is { CanISendClanInvitation: true } && !Social.Clan.HasMember(_list.SelectedUser);

    private void InviteToPlatoon() => PublicChatTab.InviteToPlatoon(_list.SelectedUser);
    private void InviteToClan() => Social.ClanRecruiting.Invite(_list.SelectedUser);

    // ---- the players in the list ----

    private IEnumerable<string> GetShownPlayers() => _shownGroup switch
    {
        PlayerGroup.Friends => Social.Contacts.Friends,
        PlayerGroup.BlockedPlayers => Social.Contacts.BlockedPlayers,
        _ => _searchResults,
    };

    private UserInfo CreateRow(string nick) => UserInfo.Create(nick) with { IsBlocked = _shownGroup == PlayerGroup.BlockedPlayers };
    private bool IsEmpty(PlayerGroup group) => _shownGroup == group && !GetShownPlayers().Any();

    private void ShowGroup(PlayerGroup group)
    {
        _shownGroup = group;
        _list.SelectPlayer("");
    }

    private void ShowFriends()
    {
        _groupControl.Get<SingleChoice>()!.Show((int)PlayerGroup.Friends);
        ShowGroup(PlayerGroup.Friends);
    }

    private void SearchPlayers()
    {
        var name = _searchEntry.Text.Trim();
        if (name.Length < MinSearchLength) ChatNotices.InOpenTab().ShowRefusal(UiText.NameTooShort);
        else BackEndManager.Instance?.FindUser(name, ShowSearchResults);
    }

    private void ShowSearchResults(IReadOnlyList<string> names)
    {
        _searchResults = [.. names.Except([UserSettings.Instance.PlayerName])];
        if (_searchResults.Count == 0) ChatNotices.InOpenTab().ShowRefusal(UiText.PlayerNotFound);
        else ShowGroup(PlayerGroup.SearchResults);
    }
}
