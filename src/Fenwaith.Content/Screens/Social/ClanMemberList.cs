using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>The members of the player's clan, with buttons for the selected one and for the whole clan.</summary>
internal sealed class ClanMemberList(VisibilityRules rules)
{
    private static readonly ImmutableArray<int> _ranks = [ClanRoles.Soldier, ClanRoles.Recruiter, ClanRoles.Commander];

    private readonly UserList _list = SocialElements.CreatePlayerList(GetRows);

    // The player's rights in the clan. Until the clan has been loaded, the player has none.
    public static bool CanRecruit => Social.Clan.OwnMember is { CanISendClanInvitation: true };
    private static bool CanExclude => Social.Clan.OwnMember is { CanISendExclusionFromClan: true };
    private static bool CanSetRanks => Social.Clan.OwnMember is { CanISetCommander: true, CanISetRecruit: true, CanISetSoldier: true };
    private static bool IsGeneral => Social.Clan.OwnMember is { IsGeneral: true };
    private static bool IsOrdinaryMember => Social.Clan.OwnMember is { IsGeneral: false };

    /// <summary>Whether the player is the clan's only member. A new clan needs more members before it needs a war.</summary>
    private static bool IsAlone => Social.Clan.Members.Count == 1;

    private bool IsOtherMemberSelected => _list.HasSelection && _list.SelectedUser != Social.Clan.OwnMember?.UserNick;

    /// <param name="declareWar">Called to open the list of possible opponents.</param>
    /// <param name="showOtherPlayers">Called to show players who aren't in the clan yet.</param>
    public Node Build(Action declareWar, Action showOtherPlayers) => SocialElements.BuildList(
        SocialElements.BuildHeading(UiText.Members, GetCountText),
        _list.Node,
        [.. BuildMemberButtons(), .. BuildClanButtons(declareWar, showOtherPlayers)]).Grow();

    private static string GetCountText() =>
        Social.Clan.Members.Count is > 0 and var count ? count.ToString(CultureInfo.InvariantCulture) : "";

    private static IEnumerable<UserInfo> GetRows() =>
        Social.Clan.Members.Select(CreateRow).OrderBy(static user => user.RankSortOrder).ThenBy(static user => user.Order);

    public static UserInfo CreateRow(ClanUser user)
    {
        var info = UserInfo.Create(user.UserNick) with { Role = user.UserFunction };
        return user.UserNick == Social.Clan.OwnMember?.UserNick ? info with { ActualState = StaticIdentifiers.ONLINE } : info;
    }

    /// <summary>The buttons that are shown while another member is selected.</summary>
    private Node[] BuildMemberButtons()
    {
        var rankControl = InputControls.BuildSegmentedControl(0, SetRank, UiText.Soldier, UiText.Recruiter, UiText.Commander);
        rankControl.Add(new RankView { Selection = rankControl.Get<SingleChoice>()!, List = _list });
        var rankDescription = Layout.BuildWrappedText(UiText.ClanRankDescription, Theme.SmallFontSize, Theme.MutedText);
        return
        [
            rules.ShowIf(() => CanSetRanks && IsOtherMemberSelected, Layout.Column(rankDescription, rankControl).Gap(8)),
            rules.ShowIf(() => IsOtherMemberSelected,
                Buttons.BuildPrimaryButton(UiText.InviteToPlatoon, RunForSelected(PublicChatTab.InviteToPlatoon), IconSet.Friends)),
            rules.ShowIf(() => IsOtherMemberSelected, SocialElements.BuildSecondaryButtons(
                rules.ShowIf(PublicChatTab.CanChatPrivately,
                    Buttons.BuildSecondaryButton(UiText.Chat, RunForSelected(PublicChatTab.StartPrivateChat))),
                rules.ShowIf(static () => CanExclude,
                    Buttons.BuildSecondaryButton(UiText.RemoveMember, RunForSelected(Social.ClanMembership.Exclude))),
                rules.ShowIf(static () => IsGeneral,
                    Buttons.BuildSecondaryButton(UiText.HandOverClan, RunForSelected(Social.ClanMembership.AskToHandOver))))),
        ];
    }

    private Action RunForSelected(Action<string> action) => () => action(_list.SelectedUser);
    private void SetRank(int index) => Social.ClanMembership.SetRole(_list.SelectedUser, _ranks[index]);

    private Node[] BuildClanButtons(Action declareWar, Action showOtherPlayers) =>
    [
        rules.ShowIf(static () => IsAlone, Buttons.BuildPrimaryButton(UiText.InvitePlayers, showOtherPlayers, IconSet.Friends)),
        rules.ShowIf(static () => IsAlone, Buttons.BuildSecondaryButton(UiText.DeclareWar, declareWar, IconSet.Flag)),
        rules.ShowIf(() => !IsOtherMemberSelected && IsGeneral && !IsAlone,
            Buttons.BuildPrimaryButton(UiText.DeclareWar, declareWar, IconSet.Flag)),
        rules.ShowIf(() => !IsOtherMemberSelected, SocialElements.BuildSecondaryButtons(
            rules.ShowIf(static () => CanRecruit && !IsAlone, Buttons.BuildSecondaryButton(UiText.InvitePlayers, showOtherPlayers)),
            rules.ShowIf(static () => IsGeneral, Buttons.BuildSecondaryButton(UiText.DisbandClan, Social.ClanMembership.AskToDisband)),
            rules.ShowIf(static () => IsOrdinaryMember,
                Buttons.BuildSecondaryButton(UiText.LeaveClan, Social.ClanMembership.AskToLeave)))),
    ];

    /// <summary>Shows the rank of the selected member.</summary>
    private sealed class RankView : Component
    {
        public required SingleChoice Selection { get; init; }
        public required UserList List { get; init; }

        public override void OnFrame()
        {
            var member = Social.Clan.Members.FirstOrDefault(user => user.UserNick == List.SelectedUser);
            var index = _ranks.IndexOf(member?.UserFunction ?? 0);
            if (index != Selection.SelectedIndex) Selection.Show(index);
        }
    }
}
