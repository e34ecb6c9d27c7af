using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>
/// The tab for clan wars. It shows the next war with its map, countdown and team, a list of all wars, and the clans that can be challenged.
/// </summary>
internal static class ClanWarTab
{
    private enum WarView { Team, Wars, Opponents }

    /// <param name="declare">An action that shows the clans that can be challenged.</param>
    public static Node Build(out Action declare)
    {
        var when = new VisibilityRules();
        var opponents = Opponents(when, out var look);
        var shown = new Views(look);
        declare = () =>
        {
            if (CanDeclareWar()) shown.Show(WarView.Opponents);
            else RequestController.Refuse(Words.HasWarAlready, ActualChatPanel.BrigadeBattle);
        };
        when.If(CanDeclareWar, shown.Row.Child((int)WarView.Opponents));
        var chat = SocialParts.Chat(ActualChatPanel.BrigadeBattle,
            static () => BrigadeBattlesController.Messages, BrigadeBattlesController.SendMessage, Words.WriteToTeam);
        var view = Kit.Column().Gap(14).With(shown).And(
            when.If(IsClanLoaded, ClanWars.BuildNextWar()),
            shown.Row,
            when.If(() => shown.CurrentView == WarView.Team, chat),
            when.If(() => shown.CurrentView == WarView.Wars, ClanWars.BuildWarList()),
            when.If(() => shown.CurrentView == WarView.Opponents, opponents));

        var people = SocialParts.PlayerList(Members, out var list);
        var top = Kit.Column().Gap(8).And(
            when.If(IsCommander, SocialParts.Heading(Words.Members, TeamSize)),
            when.If(static () => !IsCommander(), SocialParts.Heading(Words.Team, TeamCount)),
            Line(Words.ChooseFighters, static () => CanAddToTeam() && !IsPlayerInTeam()),
            Line(Words.ChooseOthers, static () => CanAddToTeam() && IsPlayerInTeam()),
            Line(Words.FightsSoon, IsPlayerInTeam),
            Line(Words.WhoChoosesTeam, static () => !CanAddToTeam() && !IsPlayerInTeam()));
        return SocialParts.Tab(ActualChatPanel.BrigadeBattle, when, view, SocialParts.List(top, people,
            when.If(() => ChoosesTeam() && !IsInTeam(list.SelectedUser), Buttons.Main(Words.AddToTeam, Add, IconSet.Flag)),
            when.If(() => ChoosesTeam() && IsInTeam(list.SelectedUser), Buttons.Secondary(Words.RemoveFromTeam, Remove))));

        // Advice on what the player can do before an upcoming war.
        Node Line(Phrase advice, Func<bool> isForHim) =>
            when.If(() => IsWarStartingSoon() && isForHim(), Kit.Lines(advice, color: Theme.Soft));
        bool ChoosesTeam() => IsCommander() && list.HasSelection && shown.CurrentView != WarView.Opponents;
        void Add() => BrigadeBattlesController.AddUserToBattle(list.SelectedUser);
        void Remove() => BrigadeBattlesController.SendDeleteUserFromBattle(list.SelectedUser);
    }

    /// <summary>Whether the clan has been loaded. Before that, it isn't known whether a war is coming up.</summary>
    private static bool IsClanLoaded() => ClanManager.MyUser != null;

    private static string TeamSize() =>
        Words.TeamSize.With(BrigadeBattlesController.FighterCount, BrigadeBattlesController.MaxPlayersInBrigadeWar);
    private static string TeamCount() =>
        IsClanLoaded() ? $"{BrigadeBattlesController.FighterCount} / {BrigadeBattlesController.MaxPlayersInBrigadeWar}" : "";

    private static bool IsCommander() => ClanManager.MyUser is { CanIAddOrRemoveFromBattle: true };
    private static bool CanDeclareWar() => IsCommander() && BrigadeBattlesController.UndecidedWar == null;
    private static bool IsInTeam(string nick) => BrigadeBattlesController.WarPlayers.Contains(nick);

    private static bool IsWarStartingSoon() => BrigadeBattlesController.ActualBrigadeWar is { SecondsLeft: > 0 };
    private static bool IsPlayerInTeam() => BrigadeBattlesController.IsFighter;

    /// <summary>Whether the player may choose the members of the team, and the team isn't full yet.</summary>
    private static bool CanAddToTeam()
    {
        var places = Math.Min(ClanManager.Users.Count, BrigadeBattlesController.MaxPlayersInBrigadeWar);
        return IsCommander() && BrigadeBattlesController.FighterCount < places;
    }

    /// <summary>The members of the team. Players who may choose the team also see the other members of the clan, below the team.</summary>
    private static IEnumerable<UserInfo> Members() =>
        from member in ClanManager.Users
        where IsCommander() || IsInTeam(member.UserNick)
        let user = ClanTab.Row(member) with { IsInTeam = IsInTeam(member.UserNick) }
        orderby user.IsInTeam descending, user.RankOrder, user.Order
        select user;

    /// <summary>
    /// A list of clans that are free for a war. After a search, the list contains all clans that match the name, even if they have a war.
    /// </summary>
    /// <param name="look">An action that repeats the search.</param>
    private static Node Opponents(VisibilityRules when, out Action look)
    {
        var search = new TextEntry { MaxLength = TextRules.LongestClanName };
        var told = Frames.Text("", Theme.Small, Theme.Gold, side: -1).Wrapped();
        var clans = ClanTab.Clans(Found, out var enemies);
        var lookout = new OpponentSearch();
        look = Look;
        search.Edited = () =>
        {
            if (search.Text == "") Look(); // an empty name finds all free clans again
        };
        return Kit.Column().Gap(14).Grow().Named("Opponents").And(
            Entries.Writing(search, Words.ClanName, IconSet.Search, Look),
            when.If(() => Found().Count == 0 && lookout.AnsweredName == "",
                SocialParts.Hint(IconSet.Clan, Words.NoOpponents).With(lookout)),
            when.If(() => Found().Count == 0 && lookout.AnsweredName != "",
                SocialParts.Hint(IconSet.Clan, Words.NoSuchClan)),
            when.If(static () => Found().Count > 0, clans),
            when.If(() => told.Text != "", Kit.Text(told)),
            when.If(() => enemies.HasSelection, Buttons.Main(Words.DeclareWar, Declare, IconSet.Flag).EnabledOnceSeen()));

        static IReadOnlyList<ClanItem> Found() => BrigadeBattlesController.Opponents;

        void Look()
        {
            told.Text = "";
            lookout.Look(search.Text.Trim());
        }

        void Declare()
        {
            var enemy = Found().FirstOrDefault(clan => ClanTab.GetTitle(clan) == enemies.SelectedUser);
            if (enemy != null) BrigadeBattlesController.DeclareBattle(enemy, refused: why => told.Text = why);
        }
    }

    /// <summary>
    /// Keeps track of which view of the tab is open. Whether the search for opponents is open is stored in ChatPanelController, because the
    /// back button of the page closes the search.
    /// </summary>
    private sealed class Views : Component
    {
        private readonly SingleChoice _choice;
        private readonly Action _searchOpponents;

        /// <summary>The view to show after the search for opponents has been closed. It is never the search itself.</summary>
        private WarView _chosen;

        /// <param name="look">Called to search for opponents.</param>
        public Views(Action look)
        {
            _searchOpponents = look;
            Row = Choices.Choice(0, place => Show((WarView)place), Words.TeamChat, Words.Wars, Words.DeclareWar);
            _choice = Row.Get<SingleChoice>()!;
        }

        public Node Row { get; }

        public WarView CurrentView => ChatPanelController.Instatce is { BattleWindowShowed: true } ? WarView.Opponents : _chosen;

        public void Show(WarView view)
        {
            _chosen = view == WarView.Opponents ? WarView.Team : view;
            ChatPanelController.Instatce?.BattleWindowShowed = view == WarView.Opponents;
            if (view == WarView.Opponents) _searchOpponents();
        }

        /// <summary>
        /// Closes the search for opponents when the player can no longer declare a war, because the clan has one or the player has lost the
        /// right to do so.
        /// </summary>
        public override void Frame()
        {
            if (!CanDeclareWar()) ChatPanelController.Instatce?.BattleWindowShowed = false;
            if (_choice.Chosen != (int)CurrentView) _choice.Show((int)CurrentView);
        }
    }

    /// <summary>
    /// Repeats the search for opponents every few seconds while no clan is free, because a new clan may have been founded.
    /// </summary>
    private sealed class OpponentSearch : Component
    {
        private const double SecondsBetweenSearches = 10;

        private double _nextSearchAt;

        /// <summary>
        /// The clan name in the last search that the server has answered. It doesn't include text that the player is still typing.
        /// </summary>
        public string AnsweredName { get; private set; } = "";

        public void Look(string name)
        {
            _nextSearchAt = Clock.Now + SecondsBetweenSearches;
            BrigadeBattlesController.FindOpponents(name, answered: () => AnsweredName = name);
        }

        public override void Frame()
        {
            if (Clock.Now >= _nextSearchAt) Look("");
        }
    }
}
