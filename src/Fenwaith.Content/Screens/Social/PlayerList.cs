namespace Fenwaith.Content;

/// <summary>A list of friends, blocked players or search results, with buttons for the selected player.</summary>
internal sealed class PlayerList
{
    /// <summary>What the list contains. The control above it offers the first two, in this order.</summary>
    private enum PlayerGroup { Friends, BlockedPlayers, SearchResults }

    private readonly PlayerActions _actions;
    private readonly Contacts _contacts;
    private readonly PlayerClan _clan;
    private readonly ClanRecruiting _recruiting;
    private readonly PlayerSearch _search;
    private readonly UserList _list;
    private readonly Node _groupChoice;
    private PlayerGroup _shownGroup;

    public PlayerList(PlayerActions actions, Contacts contacts, PlayerClan clan, ClanRecruiting recruiting, NoticeBoard notices)
    {
        _actions = actions;
        _contacts = contacts;
        _clan = clan;
        _recruiting = recruiting;
        _search = new(contacts, notices) { Found = () => ShowGroup(PlayerGroup.SearchResults) };
        _list = SocialElements.CreatePlayerList(() => GetShownPlayers().Select(CreateRow).OrderBy(static user => user.Order));
        _groupChoice = InputControls.BuildSegmentedControl(0, index => ShowGroup((PlayerGroup)index), UiText.Friends, UiText.Blocked);
    }

    /// <summary>Whether the list is for finding clan members instead of a partner for a platoon.</summary>
    public bool IsForClan { get; init; }

    public Node Build(VisibilityRules rules, params ReadOnlySpan<Node> extraButtons) => SocialElements.BuildList(
        BuildHeader(rules), _list.Node, [.. BuildInviteButtons(rules), BuildFriendButtons(rules), .. extraButtons]);

    private Node BuildHeader(VisibilityRules rules)
    {
        var advice = IsForClan ? UiText.FindMembers : UiText.NoFriendsYet;
        return Layout.Column().Gap(14).WithChildren(
            _search.BuildField(),
            rules.ShowIf(() => _shownGroup != PlayerGroup.SearchResults, _groupChoice),
            rules.ShowIf(() => _shownGroup == PlayerGroup.SearchResults,
                Buttons.BuildSecondaryButton(UiText.Friends, ShowFriends, IconSet.Left)),
            rules.ShowIf(() => IsShownAndEmpty(PlayerGroup.Friends),
                Layout.BuildWrappedText(GameServer.IsShared ? advice : UiText.NoOtherPlayers, color: Theme.MutedText)),
            rules.ShowIf(() => IsShownAndEmpty(PlayerGroup.BlockedPlayers),
                Layout.BuildWrappedText(UiText.NoBlockedPlayers, color: Theme.MutedText)));
    }

    private Node[] BuildInviteButtons(VisibilityRules rules)
    {
        var inviteToPlatoon = RunForSelected(_actions.InviteToPlatoon);
        var inviteToClan = RunForSelected(_recruiting.Invite);
        return
        [
            rules.ShowIf(() => !IsForClan && CanInvite(),
                Buttons.BuildPrimaryButton(UiText.InviteToPlatoon, inviteToPlatoon, IconSet.Friends)),
            rules.ShowIf(() => IsForClan && CanInviteToClan(),
                Buttons.BuildPrimaryButton(UiText.InviteToClan, inviteToClan, IconSet.Clan)),
            rules.ShowIf(() => !IsForClan && CanInviteToClan(),
                Buttons.BuildSecondaryButton(UiText.InviteToClan, inviteToClan, IconSet.Clan)),
        ];
    }

    private Node BuildFriendButtons(VisibilityRules rules) =>
        rules.ShowIf(() => _list.HasSelection, SocialElements.BuildSecondaryButtons(
            rules.ShowIf(() => !IsBlocked() && PrivateChats.IsAvailable, BuildButton(UiText.Chat, _actions.StartPrivateChat)),
            rules.ShowIf(() => !IsBlocked() && !IsFriend(), BuildButton(UiText.AddFriend, _contacts.AddFriend)),
            rules.ShowIf(() => !IsBlocked() && IsFriend(), BuildButton(UiText.RemoveFriend, _contacts.RemoveFriend)),
            rules.ShowIf(() => !IsBlocked(), BuildButton(UiText.Block, _contacts.Block)),
            rules.ShowIf(IsBlocked, BuildButton(UiText.Unblock, _contacts.Unblock))));

    private Node BuildButton(Phrase text, Action<string> action) => Buttons.BuildSecondaryButton(text, RunForSelected(action));
    private Action RunForSelected(Action<string> action) => () => action(_list.SelectedUser);

    // These are about the selected player.
    private bool IsFriend() => _contacts.IsFriend(_list.SelectedUser);
    private bool IsBlocked() => _contacts.IsBlocked(_list.SelectedUser);
    private bool CanInvite() => _list.HasSelection && !IsBlocked();
    private bool CanInviteToClan() => CanInvite() && _clan.OwnMember is { CanRecruit: true } && !_clan.HasMember(_list.SelectedUser);

    private IEnumerable<string> GetShownPlayers() => _shownGroup switch
    {
        PlayerGroup.Friends => _contacts.Friends,
        PlayerGroup.BlockedPlayers => _contacts.BlockedPlayers,
        _ => _search.Results,
    };

    private UserInfo CreateRow(string nick) => UserInfo.Create(nick) with { IsBlocked = _shownGroup == PlayerGroup.BlockedPlayers };
    private bool IsShownAndEmpty(PlayerGroup group) => _shownGroup == group && !GetShownPlayers().Any();

    private void ShowGroup(PlayerGroup group)
    {
        _shownGroup = group;
        _list.SelectPlayer(""); // clears the selection
    }

    private void ShowFriends()
    {
        _groupChoice.Get<SingleChoice>()!.Show((int)PlayerGroup.Friends);
        ShowGroup(PlayerGroup.Friends);
    }
}
