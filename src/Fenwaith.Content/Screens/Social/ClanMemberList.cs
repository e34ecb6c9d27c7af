namespace Fenwaith.Content;

/// <summary>The members of the player's clan, with buttons for the selected one and for the whole clan.</summary>
internal sealed class ClanMemberList
{
    /// <summary>The ranks that the clan's general can give to others, in the order in which they are shown.</summary>
    private static readonly (int Role, Phrase Name)[] _ranks =
        [(ClanRoles.Soldier, UiText.Soldier), (ClanRoles.Recruiter, UiText.Recruiter), (ClanRoles.Commander, UiText.Commander)];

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

    /// <summary>Whether the player is the clan's only member, and so its general. The clan needs more members before it needs a war.</summary>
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
        return isOwnPlayer ? user with { ActualState = StaticIdentifiers.ONLINE } : user; // the server only knows the state of others
    }

    private void AskToHandOver(string nick) =>
        WindowManager.ShowWindowSystemMessage()?.SetHandOverClan(nick, () => _membership.SetRole(nick, ClanRoles.General));

    private void AskToLeave() => WindowManager.ShowWindowSystemMessage()?.SetReallyLeaveFromClan(_membership.Leave);
    private void AskToDisband() => WindowManager.ShowWindowSystemMessage()?.SetDismissClan(_membership.Disband);

    /// <summary>The buttons that are shown while another member is selected.</summary>
    private Node[] BuildMemberButtons(VisibilityRules rules)
    {
        var rankControl = InputControls.BuildSegmentedControl(0, SetRank, [.. _ranks.Select(static rank => rank.Name)]);
        rankControl.Add(new RankDisplay { Selection = rankControl.Get<SingleChoice>()!, Clan = _clan, List = _list });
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
    private void SetRank(int index) => _membership.SetRole(_list.SelectedUser, _ranks[index].Role);

    /// <summary>The buttons for the whole clan. While the player is alone, inviting others matters most, otherwise the next war.</summary>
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

    private sealed class RankDisplay : Component
    {
        public required SingleChoice Selection { get; init; }
        public required PlayerClan Clan { get; init; }
        public required UserList List { get; init; }

        public override void OnFrame()
        {
            var index = FindRankIndex(List.SelectedUser);
            if (index != Selection.SelectedIndex) Selection.Show(index);
        }

        /// <summary>Returns -1 for nobody and for the general. Called in each frame, so it creates no objects.</summary>
        private int FindRankIndex(string nick)
        {
            for (var i = 0; i < Clan.Members.Count; i++)
            {
                var member = Clan.Members[i];
                if (member.UserNick != nick) continue;
                for (var rank = 0; rank < _ranks.Length; rank++)
                    if (_ranks[rank].Role == member.UserFunction) return rank;
            }
            return -1;
        }
    }
}
