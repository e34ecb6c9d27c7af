using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>
/// The tab for clan wars. It shows the next war with its map, countdown and team, a list of all wars, and the clans that can be challenged.
/// </summary>
internal static class ClanWarTab
{
    private enum WarView { Team, Wars, Opponents }

    /// <returns>The tab, and an action that shows the clans that can be challenged.</returns>
    public static (Node Tab, Action ShowOpponents) Build()
    {
        var rules = new VisibilityRules();
        var (opponents, searchOpponents) = BuildOpponents(rules);
        var views = new ViewSwitcher(searchOpponents);
        rules.ShowIf(CanDeclareWar, views.ButtonRow.Child((int)WarView.Opponents));
        var chat = SocialElements.BuildChat(ActualChatPanel.BrigadeBattle,
            static () => BrigadeBattlesController.Messages, BrigadeBattlesController.SendMessage, UiText.WriteToTeam);
        var view = Layout.Column().Gap(14).With(views).WithChildren(
            rules.ShowIf(IsClanLoaded, ClanWars.BuildNextWar()),
            views.ButtonRow,
            rules.ShowIf(() => views.CurrentView == WarView.Team, chat),
            rules.ShowIf(() => views.CurrentView == WarView.Wars, ClanWars.BuildWarList()),
            rules.ShowIf(() => views.CurrentView == WarView.Opponents, opponents));

        var list = SocialElements.CreatePlayerList(GetMembers);
        var header = Layout.Column().Gap(8).WithChildren(
            rules.ShowIf(IsCommander, SocialElements.BuildHeading(UiText.Members, GetTeamSizeText)),
            rules.ShowIf(static () => !IsCommander(), SocialElements.BuildHeading(UiText.Team, GetTeamCountText)),
            BuildAdvice(UiText.ChooseFighters, static () => CanAddToTeam() && !IsPlayerInTeam()),
            BuildAdvice(UiText.ChooseOtherFighters, static () => CanAddToTeam() && IsPlayerInTeam()),
            BuildAdvice(UiText.WaitInHangarForWar, IsPlayerInTeam),
            BuildAdvice(UiText.WhoChoosesTeam, static () => !CanAddToTeam() && !IsPlayerInTeam()));
        var tab = SocialElements.BuildTab(ActualChatPanel.BrigadeBattle, rules, view, SocialElements.BuildList(header, list.Node,
            rules.ShowIf(() => CanChangeTeam() && !IsInTeam(list.SelectedUser),
                Buttons.BuildPrimaryButton(UiText.AddToTeam, AddToTeam, IconSet.Flag)),
            rules.ShowIf(() => CanChangeTeam() && IsInTeam(list.SelectedUser),
                Buttons.BuildSecondaryButton(UiText.RemoveFromTeam, RemoveFromTeam))));
        return (tab, ShowOpponents);

        void ShowOpponents()
        {
            if (CanDeclareWar()) views.Show(WarView.Opponents);
            else ChatNotices.ShowRefusal(UiText.ClanHasWarAlready, ActualChatPanel.BrigadeBattle);
        }

        // Advice on what the player can do before an upcoming war.
        Node BuildAdvice(Phrase advice, Func<bool> isRelevant) =>
            rules.ShowIf(() => IsWarStartingSoon() && isRelevant(), Layout.BuildWrappedText(advice, color: Theme.MutedText));
        bool CanChangeTeam() => IsCommander() && list.HasSelection && views.CurrentView != WarView.Opponents;
        void AddToTeam() => BrigadeBattlesController.AddUserToBattle(list.SelectedUser);
        void RemoveFromTeam() => BrigadeBattlesController.SendDeleteUserFromBattle(list.SelectedUser);
    }

    /// <summary>Whether the clan has been loaded. Before that, it isn't known whether a war is coming up.</summary>
    private static bool IsClanLoaded() => ClanManager.MyUser != null;

    private static string GetTeamSizeText() =>
        UiText.TeamSize.Format(BrigadeBattlesController.FighterCount, BrigadeBattlesController.MaxPlayersInBrigadeWar);
    private static string GetTeamCountText() =>
        IsClanLoaded() ? $"{BrigadeBattlesController.FighterCount} / {BrigadeBattlesController.MaxPlayersInBrigadeWar}" : "";

    private static bool IsCommander() => ClanManager.MyUser is { CanIAddOrRemoveFromBattle: true };
    private static bool CanDeclareWar() => IsCommander() && BrigadeBattlesController.UndecidedWar == null;
    private static bool IsInTeam(string nick) => BrigadeBattlesController.WarPlayers.Contains(nick);

    private static bool IsWarStartingSoon() => BrigadeBattlesController.ActualBrigadeWar is { SecondsLeft: > 0 };
    private static bool IsPlayerInTeam() => BrigadeBattlesController.IsFighter;

    /// <summary>Whether the player may choose the members of the team, and the team isn't full yet.</summary>
    private static bool CanAddToTeam()
    {
        var maxTeamSize = Math.Min(ClanManager.Users.Count, BrigadeBattlesController.MaxPlayersInBrigadeWar);
        return IsCommander() && BrigadeBattlesController.FighterCount < maxTeamSize;
    }

    /// <summary>The members of the team. Players who may choose the team also see the other members of the clan, below the team.</summary>
    private static IEnumerable<UserInfo> GetMembers() =>
        from member in ClanManager.Users
        where IsCommander() || IsInTeam(member.UserNick)
        let user = ClanTab.CreateRow(member) with { IsInTeam = IsInTeam(member.UserNick) }
        orderby user.IsInTeam descending, user.RankSortOrder, user.Order
        select user;

    /// <summary>
    /// A list of clans that are free for a war. After a search, the list contains all clans that match the name, even if they have a war.
    /// </summary>
    /// <returns>The list, and an action that repeats the search.</returns>
    private static (Node List, Action RepeatSearch) BuildOpponents(VisibilityRules rules)
    {
        var searchEntry = new TextEntry { MaxLength = TextRules.MaxClanNameLength };
        var errorLabel = Frames.CreateLabel("", Theme.SmallFontSize, Theme.Gold, alignment: -1).WithWrapping();
        var clanList = ClanTab.CreateClanList(GetOpponents);
        var opponentSearch = new OpponentSearch();
        searchEntry.Edited = () =>
        {
            if (searchEntry.Text == "") SearchOpponents(); // clearing the search field lists all free clans again
        };
        var view = Layout.Column().Gap(14).Grow().Named("Opponents").WithChildren(
            TextFields.BuildFieldWithButton(searchEntry, UiText.ClanName, IconSet.Search, SearchOpponents),
            rules.ShowIf(() => GetOpponents().Count == 0 && opponentSearch.AnsweredQuery == "",
                SocialElements.BuildHint(IconSet.Clan, UiText.NoOpponents).With(opponentSearch)),
            rules.ShowIf(() => GetOpponents().Count == 0 && opponentSearch.AnsweredQuery != "",
                SocialElements.BuildHint(IconSet.Clan, UiText.ClanNotFound)),
            rules.ShowIf(static () => GetOpponents().Count > 0, clanList.Node),
            rules.ShowIf(() => errorLabel.Text != "", Layout.Text(errorLabel)),
            rules.ShowIf(() => clanList.HasSelection,
                Buttons.BuildPrimaryButton(UiText.DeclareWar, DeclareWar, IconSet.Flag).BlockEarlyClicks()));
        return (view, SearchOpponents);

        static IReadOnlyList<ClanItem> GetOpponents() => BrigadeBattlesController.Opponents;

        void SearchOpponents()
        {
            errorLabel.Text = "";
            opponentSearch.SearchClans(searchEntry.Text.Trim());
        }

        void DeclareWar()
        {
            var enemy = GetOpponents().FirstOrDefault(clan => ClanTab.GetTitle(clan) == clanList.SelectedUser);
            if (enemy != null) BrigadeBattlesController.DeclareBattle(enemy, onRefused: reason => errorLabel.Text = reason);
        }
    }

    /// <summary>
    /// Keeps track of which view of the tab is open. The search for opponents is tracked in ChatPanelController instead, because the page's
    /// back button closes it.
    /// </summary>
    private sealed class ViewSwitcher : Component
    {
        private readonly SingleChoice _selection;
        private readonly Action _searchOpponents;

        /// <summary>The view to show after the search for opponents has been closed. It is never the search itself.</summary>
        private WarView _selectedView;

        /// <param name="searchOpponents">Called to search for opponents.</param>
        public ViewSwitcher(Action searchOpponents)
        {
            _searchOpponents = searchOpponents;
            ButtonRow = InputControls.BuildSegmentedControl(0, index => Show((WarView)index), UiText.TeamChat, UiText.Wars,
                UiText.DeclareWar);
            _selection = ButtonRow.Get<SingleChoice>()!;
        }

        public Node ButtonRow { get; }

        public WarView CurrentView => ChatPanelController.Instatce is { BattleWindowShowed: true } ? WarView.Opponents : _selectedView;

        public void Show(WarView view)
        {
            _selectedView = view == WarView.Opponents ? WarView.Team : view;
            ChatPanelController.Instatce?.BattleWindowShowed = view == WarView.Opponents;
            if (view == WarView.Opponents) _searchOpponents();
        }

        /// <summary>
        /// Closes the search for opponents when the player can no longer declare a war, because the clan has one or the player has lost the
        /// right to do so.
        /// </summary>
        public override void OnFrame()
        {
            if (!CanDeclareWar()) ChatPanelController.Instatce?.BattleWindowShowed = false;
            if (_selection.SelectedIndex != (int)CurrentView) _selection.Show((int)CurrentView);
        }
    }

    /// <summary>
    /// Repeats the search for opponents every few seconds while no clan is free, because a new clan may have been founded.
    /// </summary>
    private sealed class OpponentSearch : Component
    {
        private const double SearchIntervalSeconds = 10;

        private double _nextSearchTime;

        /// <summary>The clan name that the current search results belong to. The player may already be typing another name.</summary>
        public string AnsweredQuery { get; private set; } = "";

        public void SearchClans(string name)
        {
            _nextSearchTime = Clock.Now + SearchIntervalSeconds;
            BrigadeBattlesController.FindOpponents(name, onFound: () => AnsweredQuery = name);
        }

        public override void OnFrame()
        {
            if (Clock.Now >= _nextSearchTime) SearchClans("");
        }
    }
}
