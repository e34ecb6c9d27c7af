namespace Fenwaith.Content;

/// <summary>
/// The tab for clan wars. It shows the next war with its map, countdown and team, a list of all wars, and the clans that can be challenged.
/// </summary>
internal sealed class ClanWarTab
{
    private readonly VisibilityRules _rules = new();
    private readonly WarOpponents _opponents;
    private readonly ClanWarViews _views;
    private readonly UserList _list = SocialElements.CreatePlayerList(GetMembers);

    public ClanWarTab()
    {
        _opponents = new(_rules);
        _views = new(_opponents);
    }

    /// <summary>Whether the clan has been loaded. Before that, it isn't known whether a war is coming up.</summary>
    private static bool IsClanLoaded => Social.Clan.OwnMember != null;
    private static bool IsCommander => Social.Clan.OwnMember is { CanIAddOrRemoveFromBattle: true };
    private static bool IsPlayerInTeam => Social.WarTeam.IsFighter;

    /// <summary>Whether the player may choose the members of the team, and there are still players to add.</summary>
    private static bool CanAddToTeam =>
        IsCommander && Social.WarTeam.FighterCount < Math.Min(Social.Clan.Members.Count, WarTeam.MaxPlayers);

    /// <summary>Whether the player may add the selected member to the team or remove them.</summary>
    private bool CanChangeTeam => IsCommander && _list.HasSelection && _views.CurrentView != ClanWarView.Opponents;

    /// <summary>Shows the clans that can be challenged, or tells the player why they can't challenge any.</summary>
    public void ShowOpponents()
    {
        if (WarOpponents.CanDeclareWar) _views.Show(ClanWarView.Opponents);
        else ChatNotices.In(ActualChatPanel.BrigadeBattle).ShowRefusal(UiText.ClanHasWarAlready);
    }

    public Node Build()
    {
        _rules.ShowIf(static () => WarOpponents.CanDeclareWar, _views.ButtonRow.Child((int)ClanWarView.Opponents));
        var chat = SocialElements.BuildChat(
            ActualChatPanel.BrigadeBattle, static () => Social.WarTeam.Messages, Social.WarTeam.SendMessage, UiText.WriteToTeam);
        var view = Layout.Column().Gap(14).With(_views).WithChildren(
            _rules.ShowIf(static () => IsClanLoaded, NextWar.Build()),
            _views.ButtonRow,
            _rules.ShowIf(() => _views.CurrentView == ClanWarView.Team, chat),
            _rules.ShowIf(() => _views.CurrentView == ClanWarView.Wars, WarList.Build()),
            _rules.ShowIf(() => _views.CurrentView == ClanWarView.Opponents, _opponents.Build()));
        return SocialElements.BuildTab(ActualChatPanel.BrigadeBattle, _rules, view, BuildTeam());
    }

    // ---- the team ----

    private Node BuildTeam()
    {
        var header = Layout.Column().Gap(8).WithChildren(
            _rules.ShowIf(static () => IsCommander, SocialElements.BuildHeading(UiText.Members, GetTeamSizeText)),
            _rules.ShowIf(static () => !IsCommander, SocialElements.BuildHeading(UiText.Team, GetTeamCountText)),
            BuildAdvice(UiText.ChooseFighters, static () => CanAddToTeam && !IsPlayerInTeam),
            BuildAdvice(UiText.ChooseOtherFighters, static () => CanAddToTeam && IsPlayerInTeam),
            BuildAdvice(UiText.WaitInHangarForWar, static () => IsPlayerInTeam),
            BuildAdvice(UiText.WhoChoosesTeam, static () => !CanAddToTeam && !IsPlayerInTeam));
        return SocialElements.BuildList(header, _list.Node,
            _rules.ShowIf(() => CanChangeTeam && !IsInTeam(_list.SelectedUser),
                Buttons.BuildPrimaryButton(UiText.AddToTeam, () => Social.WarTeamSelection.Add(_list.SelectedUser), IconSet.Flag)),
            _rules.ShowIf(() => CanChangeTeam && IsInTeam(_list.SelectedUser),
                Buttons.BuildSecondaryButton(UiText.RemoveFromTeam, () => Social.WarTeamSelection.Remove(_list.SelectedUser))));
    }

    /// <summary>Advice on what the player can do before an upcoming war.</summary>
    private Node BuildAdvice(Phrase advice, Func<bool> isRelevant) => _rules.ShowIf(
        () => Social.Wars.CurrentWar is { SecondsLeft: > 0 } && isRelevant(), Layout.BuildWrappedText(advice, color: Theme.MutedText));

    private static string GetTeamSizeText() => UiText.TeamSize.Format(Social.WarTeam.FighterCount, WarTeam.MaxPlayers);
    private static string GetTeamCountText() => IsClanLoaded ? $"{Social.WarTeam.FighterCount} / {WarTeam.MaxPlayers}" : "";
    private static bool IsInTeam(string nick) => Social.WarTeam.Players.Contains(nick);

    /// <summary>The members of the team. Players who may choose the team also see the other members of the clan, below the team.</summary>
    private static IEnumerable<UserInfo> GetMembers() =>
        from member in Social.Clan.Members
        where IsCommander || IsInTeam(member.UserNick)
        let user = ClanMemberList.CreateRow(member) with { IsInTeam = IsInTeam(member.UserNick) }
        orderby user.IsInTeam descending, user.RankSortOrder, user.Order
        select user;
}
