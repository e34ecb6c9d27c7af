using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>The next clan war with its map, countdown and team, earlier wars, and opponents for another one.</summary>
internal static class ClanWarTab
{
    private enum View { Team, Wars, Opponents }

    /// <param name="declare">Shows the clans that can be challenged.</param>
    public static Node Build(out Action declare)
    {
        var when = new VisibilityRules();
        var opponents = Opponents(when, out var look);
        var shown = new Views(look);
        declare = () =>
        {
            if (CanDeclareWar()) shown.Show(View.Opponents);
            else RequestController.Refuse(Words.HasWarAlready, ActualChatPanel.BrigadeBattle);
        };
        when.If(CanDeclareWar, shown.Row.Child((int)View.Opponents));
        var chat = SocialParts.Chat(ActualChatPanel.BrigadeBattle,
            static () => BrigadeBattlesController.Messages, BrigadeBattlesController.SendMessage, Words.WriteToTeam);
        var view = Kit.Column().Gap(14).With(shown).And(
            when.If(IsClanLoaded, ClanWars.Next()),
            shown.Row,
            when.If(() => shown.Actual == View.Team, chat),
            when.If(() => shown.Actual == View.Wars, ClanWars.All()),
            when.If(() => shown.Actual == View.Opponents, opponents));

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

        // Advice on what the player can do for an upcoming war.
        Node Line(Phrase advice, Func<bool> isForHim) => when.If(() => IsWarStartingSoon() && isForHim(), Kit.Lines(advice, color: Theme.Soft));
        bool ChoosesTeam() => IsCommander() && list.HasSelection && shown.Actual != View.Opponents;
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

    /// <summary>Whether the player may choose the team and it isn't full yet.</summary>
    private static bool CanAddToTeam()
    {
        var places = Math.Min(ClanManager.Users.Count, BrigadeBattlesController.MaxPlayersInBrigadeWar);
        return IsCommander() && BrigadeBattlesController.FighterCount < places;
    }

    /// <summary>The team. Players who choose it also see the other members, below the team.</summary>
    private static IEnumerable<UserInfo> Members() =>
        from member in ClanManager.Users
        where IsCommander() || IsInTeam(member.UserNick)
        let user = ClanTab.Row(member) with { IsInTeam = IsInTeam(member.UserNick) }
        orderby user.IsInTeam descending, user.RankOrder, user.Order
        select user;

    /// <summary>Clans that are free for a war or, after a search, all clans that match it, even if they have a war.</summary>
    /// <param name="look">Repeats the search.</param>
    private static Node Opponents(VisibilityRules when, out Action look)
    {
        var search = new TextEntry { MaxLength = TextRules.LongestClanName };
        var told = Frames.Text("", Theme.Small, Theme.Gold, side: -1).Wrapped();
        var clans = ClanTab.Clans(Found, out var enemies);
        var lookout = new OpponentSearch();
        look = Look;
        search.Edited = () =>
        {
            if (search.Text == "") Look(); // without a name, this finds all free clans again
        };
        return Kit.Column().Gap(14).Grow().Named("Opponents").And(
            Entries.Writing(search, Words.ClanName, IconSet.Search, Look),
            when.If(() => Found().Count == 0 && lookout.Name == "", SocialParts.Empty(IconSet.Clan, Words.NoOpponents).With(lookout)),
            when.If(() => Found().Count == 0 && lookout.Name != "", SocialParts.Empty(IconSet.Clan, Words.NoSuchClan)),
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
    /// Keeps track of which view is open. ChatPanelController stores whether it is the search for opponents, because the page's back button
    /// closes that view.
    /// </summary>
    private sealed class Views : Component
    {
        private readonly SingleChoice _choice;
        private readonly Action _searchOpponents;

        /// <summary>The view to show when the search for opponents is closed. Never the search itself.</summary>
        private View _chosen;

        /// <param name="look">Searches for opponents.</param>
        public Views(Action look)
        {
            _searchOpponents = look;
            Row = Choices.Choice(0, place => Show((View)place), Words.TeamChat, Words.Wars, Words.DeclareWar);
            _choice = Row.Get<SingleChoice>()!;
        }

        public Node Row { get; }

        public View Actual => ChatPanelController.Instatce is { BattleWindowShowed: true } ? View.Opponents : _chosen;

        public void Show(View view)
        {
            _chosen = view == View.Opponents ? View.Team : view;
            ChatPanelController.Instatce?.BattleWindowShowed = view == View.Opponents;
            if (view == View.Opponents) _searchOpponents();
        }

        /// <summary>
        /// Closes the search for opponents when the player can't declare a war any more: the clan has one, or the player has lost the
        /// right.
        /// </summary>
        public override void Frame()
        {
            if (!CanDeclareWar()) ChatPanelController.Instatce?.BattleWindowShowed = false;
            if (_choice.Chosen != (int)Actual) _choice.Show((int)Actual);
        }
    }

    /// <summary>Repeats the search every few seconds while no clan is free, because a new clan may have been founded.</summary>
    private sealed class OpponentSearch : Component
    {
        private const double SecondsBetweenSearches = 10;

        private double _nextSearchAt;

        /// <summary>The name of the last search that the server has answered. Text that is still being typed doesn't count.</summary>
        public string Name { get; private set; } = "";

        public void Look(string name)
        {
            _nextSearchAt = Clock.Now + SecondsBetweenSearches;
            BrigadeBattlesController.FindOpponents(name, answered: () => Name = name);
        }

        public override void Frame()
        {
            if (Clock.Now >= _nextSearchAt) Look("");
        }
    }
}
