namespace Fenwaith.Content;

/// <summary>The members of the player's clan, with buttons for the selected one and for the whole clan.</summary>
internal sealed class ClanMemberList
{
    private readonly PlayerClan _clan;
    private readonly ClanMembership _membership;
    private readonly PlayerActions _actions;
    private readonly UserList _list;

    public ClanMemberList(PlayerClan clan, ClanMembership membership, PlayerActions actions)
    {
        _clan = clan;
        _membership = membership;
        _actions = actions;
        _list = SocialElements.CreatePlayerList(GetRows);
    }

    // The player's rights in the clan. Until the clan has been loaded, the player has none.
    public bool CanRecruit => _clan.OwnMember is { CanRecruit: true };
    private bool IsGeneral => _clan.OwnMember is { IsGeneral: true };
    private bool IsOrdinaryMember => _clan.OwnMember is { IsGeneral: false };

    /// <summary>Whether the player is the clan's only member. The clan needs more before it needs a war.</summary>
    private bool IsAlone => _clan.Members.Count == 1;

    private bool IsOtherMemberSelected => _list.HasSelection && _list.SelectedUser != _clan.OwnMember?.UserNick;

    public Node Build(VisibilityRules rules, Action declareWar, Action showOtherPlayers) => SocialElements.BuildList(
        SocialElements.BuildHeading(UiText.Members, GetCountText),
        _list.Node,
        [.. BuildMemberButtons(rules), .. BuildClanButtons(rules, declareWar, showOtherPlayers)]).Grow();

    private string GetCountText() =>
        _clan.Members.Count == 0 ? "" : _clan.Members.Count.ToString(CultureInfo.InvariantCulture);

    private IEnumerable<UserInfo> GetRows() => _clan.Members
        .Select(member => CreateRow(member, _clan))
        .OrderBy(static user => user.RankSortOrder)
        .ThenBy(static user => user.Order);

    public static UserInfo CreateRow(ClanUser member, PlayerClan clan)
    {
        var user = UserInfo.Create(member.UserNick) with { Role = member.UserFunction };
        var isOwnPlayer = member.UserNick == clan.OwnMember?.UserNick;
        // the server only knows the state of others
        return isOwnPlayer ? user with { ActualState = StaticIdentifiers.ONLINE } : user;
    }

    /// <summary>The buttons that are shown while another member is selected.</summary>
    private Node[] BuildMemberButtons(VisibilityRules rules)
    {
        var rankControl = ClanRankControl.Build(_clan, _list, _membership);
        var rankDescription = Layout.BuildWrappedText(UiText.ClanRankDescription, Theme.SmallFontSize, Theme.MutedText);
        return
        [
            rules.ShowIf(() => IsGeneral && IsOtherMemberSelected, Layout.Column(rankDescription, rankControl).Gap(8)),
            rules.ShowIf(() => IsOtherMemberSelected,
                Buttons.BuildPrimaryButton(UiText.InviteToPlatoon, RunForSelected(_actions.InviteToPlatoon), IconSet.Friends)),
            rules.ShowIf(() => IsOtherMemberSelected, SocialElements.BuildSecondaryButtons(
                rules.ShowIf(static () => PrivateChats.IsAvailable,
                    Buttons.BuildSecondaryButton(UiText.Chat, RunForSelected(_actions.StartPrivateChat))),
                rules.ShowIf(() => IsGeneral,
                    Buttons.BuildSecondaryButton(UiText.RemoveMember, RunForSelected(_membership.Exclude))),
                rules.ShowIf(() => IsGeneral,
                    Buttons.BuildSecondaryButton(UiText.HandOverClan, RunForSelected(AskToHandOver))))),
        ];
    }

    private Action RunForSelected(Action<string> action) => () => action(_list.SelectedUser);

    /// <summary>The buttons for the clan. Inviting others matters most for a single member, otherwise the war.</summary>
    private Node[] BuildClanButtons(VisibilityRules rules, Action declareWar, Action showOtherPlayers) =>
    [
        rules.ShowIf(() => IsAlone, Buttons.BuildPrimaryButton(UiText.InvitePlayers, showOtherPlayers, IconSet.Friends)),
        rules.ShowIf(() => IsAlone, Buttons.BuildSecondaryButton(UiText.DeclareWar, declareWar, IconSet.Flag)),
        rules.ShowIf(() => !IsOtherMemberSelected && IsGeneral && !IsAlone,
            Buttons.BuildPrimaryButton(UiText.DeclareWar, declareWar, IconSet.Flag)),
        rules.ShowIf(() => !IsOtherMemberSelected, SocialElements.BuildSecondaryButtons(
            rules.ShowIf(() => CanRecruit && !IsAlone, Buttons.BuildSecondaryButton(UiText.InvitePlayers, showOtherPlayers)),
            rules.ShowIf(() => IsGeneral, Buttons.BuildSecondaryButton(UiText.DisbandClan, AskToDisband)),
            rules.ShowIf(() => IsOrdinaryMember, Buttons.BuildSecondaryButton(UiText.LeaveClan, AskToLeave)))),
    ];

    private void AskToHandOver(string nick) =>
        WindowManager.ShowWindowSystemMessage()?.SetHandOverClan(nick, () => _membership.SetRole(nick, ClanRoles.General));

    private void AskToLeave() => WindowManager.ShowWindowSystemMessage()?.SetReallyLeaveFromClan(_membership.Leave);
    private void AskToDisband() => WindowManager.ShowWindowSystemMessage()?.SetDismissClan(_membership.Disband);
}
