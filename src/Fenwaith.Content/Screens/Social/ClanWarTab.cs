namespace Fenwaith.Content;

/// <summary>The tab for clan wars: the next war with its team, a list of all wars, and possible opponents.</summary>
internal sealed class ClanWarTab
{
    private readonly PlayerClan _clan;
    private readonly WarSchedule _wars;
    private readonly WarTeam _team;
    private readonly WarOpponents _opponents;
    private readonly ClanWarViews _views;
    private readonly UserList _memberList;

    public ClanWarTab(SocialPage page, PlayerClan clan, WarSchedule wars, WarTeam team, WarOpponents opponents)
    {
        _clan = clan;
        _wars = wars;
        _team = team;
        _opponents = opponents;
        _views = new(page, opponents);
        _memberList = SocialElements.CreatePlayerList(GetMembers);
    }

    public required WarTeamSelection TeamSelection { get; init; }
    public required WarCountdown Countdown { get; init; }
    public required NoticeBoard Notices { get; init; }

    /// <summary>Whether the clan has been loaded. Before that, it isn't known whether a war is coming up.</summary>
    private bool IsClanLoaded => _clan.OwnMember != null;
    private bool IsCommander => _clan.OwnMember is { CanManageWars: true };

    /// <summary>Whether the player may choose the members of the team, and there are still players to add.</summary>
    private bool CanAddToTeam => IsCommander && _team.FighterCount < Math.Min(_clan.Members.Count, WarTeam.MaxPlayers);

    /// <summary>Whether the player may add the selected member to the team or remove them.</summary>
    private bool CanChangeSelected => IsCommander && _memberList.HasSelection && _views.CurrentView != ClanWarView.Opponents;
    private bool IsSelectedInTeam => IsInTeam(_memberList.SelectedUser);

    /// <summary>Shows the clans that can be challenged, or tells the player why they can't challenge any.</summary>
    public void ShowOpponents()
    {
        if (_opponents.CanDeclareWar) _views.Show(ClanWarView.Opponents);
        else Notices.In(ChatTab.BrigadeBattle).ShowRefusal(UiText.ClanHasWarAlready);
    }

    public Node Build()
    {
        var rules = new VisibilityRules();
        // this button belongs to the row of buttons that is added below
        rules.ShowIf(() => _opponents.CanDeclareWar, _views.GetButton(ClanWarView.Opponents));
        var chat = ChatBox.Build(ChatTab.BrigadeBattle, () => _team.Messages, _team.SendMessage, UiText.WriteToTeam);
        var view = Layout.Column().Gap(14).With(_views).WithChildren(
            rules.ShowIf(() => IsClanLoaded, NextWar.Build(_wars, Countdown)),
            _views.ButtonRow,
            rules.ShowIf(() => _views.CurrentView == ClanWarView.Team, chat),
            rules.ShowIf(() => _views.CurrentView == ClanWarView.Wars, WarList.Build(_wars)),
            rules.ShowIf(() => _views.CurrentView == ClanWarView.Opponents, _opponents.Build(rules)));
        return SocialElements.BuildTab(ChatTab.BrigadeBattle, rules, view, BuildTeam(rules));
    }

    private Node BuildTeam(VisibilityRules rules) => SocialElements.BuildList(BuildTeamHeader(rules), _memberList.Node,
        rules.ShowIf(() => CanChangeSelected && !IsSelectedInTeam,
            Buttons.BuildPrimaryButton(UiText.AddToTeam, () => TeamSelection.Add(_memberList.SelectedUser), IconSet.Flag)),
        rules.ShowIf(() => CanChangeSelected && IsSelectedInTeam,
            Buttons.BuildSecondaryButton(UiText.RemoveFromTeam, () => TeamSelection.Remove(_memberList.SelectedUser))));

    /// <summary>The size of the team and, before an upcoming war, what the player can do.</summary>
    private Node BuildTeamHeader(VisibilityRules rules)
    {
        return Layout.Column().Gap(8).WithChildren(
            rules.ShowIf(() => IsCommander, SocialElements.BuildHeading(UiText.Members, // the list contains the whole clan
                () => UiText.TeamSize.Format(_team.FighterCount, WarTeam.MaxPlayers))),
            rules.ShowIf(() => !IsCommander, SocialElements.BuildHeading(UiText.Team,
                () => IsClanLoaded ? $"{_team.FighterCount} / {WarTeam.MaxPlayers}" : "")),
            // Fighters are told to wait for the war, even if they can still add others. Players who neither fight nor can add
            // anybody are told who chooses the team.
            BuildAdvice(UiText.ChooseFighters, () => CanAddToTeam && !_team.IsFighter),
            BuildAdvice(UiText.ChooseOtherFighters, () => CanAddToTeam && _team.IsFighter),
            BuildAdvice(UiText.WaitInHangarForWar, () => _team.IsFighter),
            BuildAdvice(UiText.WhoChoosesTeam, () => !CanAddToTeam && !_team.IsFighter));

        Node BuildAdvice(Phrase advice, Func<bool> isRelevant) => rules.ShowIf(
            () => _wars.CurrentWar is { SecondsLeft: > 0 } && isRelevant(), Layout.BuildWrappedText(advice, color: Theme.MutedText));
    }

    private bool IsInTeam(string nick) => _team.Players.Contains(nick);

    /// <summary>The members of the team. Who may choose them also sees the rest of the clan, below.</summary>
    private IEnumerable<UserInfo> GetMembers() =>
        from member in _clan.Members
        where IsCommander || IsInTeam(member.UserNick)
        let user = ClanMemberList.CreateRow(member, _clan) with { IsInTeam = IsInTeam(member.UserNick) }
        orderby user.IsInTeam descending, user.RankSortOrder, user.Order
        select user;
}
