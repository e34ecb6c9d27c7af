using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>The next war with its map, its countdown and its team, the wars before it, and opponents for another one.</summary>
internal static class ClanWarTab
{
    private const float MapSize = 152;

    private enum View { Team, Wars, Opponents }

    /// <param name="declare">Shows whom the clan could fight.</param>
    public static Node Build(out Action declare)
    {
        var (when, shown) = (new ShownWhile(), View.Team);
        var opponents = Opponents(when, out var look);
        var views = Choices.Choice(0, place => Show((View)place), Words.TeamChat, Words.Wars, Words.DeclareWar);
        declare = () =>
        {
            views.Get<OneOf>()!.Show((int)View.Opponents);
            Show(View.Opponents);
        };
        when.If(IsCommander, views.Child((int)View.Opponents));
        var rows = new RowList { Make = WarRow.Make, Fill = static (row, number) => row.Get<WarRow>()!.Show(BrigadeBattlesController.Wars[number]) };
        var view = Kit.Column(Next(), views,
            when.If(() => shown == View.Team, SocialParts.Chat(ActualChatPanel.BrigadeBattle, static () => BrigadeBattlesController.Messages, BrigadeBattlesController.SendMessage, Words.WriteToTeam)),
            when.If(() => shown == View.Wars, Scrolls.List(rows).With(new WarsView { Rows = rows })),
            when.If(() => shown == View.Opponents, opponents)).Gap(14);

        var people = SocialParts.People(static () => ClanManager.Users.Select(Row).OrderByDescending(static user => user.IsInTeam).ThenBy(static user => user.RankOrder).ThenBy(static user => user.Order), out var list);
        var heading = SocialParts.Heading(Words.Team, static () => Words.UpTo.With(BrigadeBattlesController.MaxPlayersInBrigadeWar));
        return SocialParts.Tab(ActualChatPanel.BrigadeBattle, when, view, SocialParts.List(heading, people,
            when.If(() => ChoosesTeam() && !IsInTeam(list.ActualUser), Buttons.Main(Words.AddToTeam, () => BrigadeBattlesController.AddUserToBattle(list.ActualUser), Signs.Flag)),
            when.If(() => ChoosesTeam() && IsInTeam(list.ActualUser), Buttons.Quiet(Words.RemoveFromTeam, () => BrigadeBattlesController.SendDeleteUserFromBattle(list.ActualUser)))));

        bool ChoosesTeam() => IsCommander() && list.HasActual && shown != View.Opponents;

        void Show(View next)
        {
            shown = next;
            if (next == View.Opponents) look();
        }
    }

    private static bool IsCommander() => ClanManager.MyUser is { CanIAddOrRemoveFromBattle: true };
    private static bool IsInTeam(string nick) => BrigadeBattlesController.WarPlayers.Contains(nick);
    private static UserInfo Row(ClanUser user) => ClanTab.Row(user) with { IsInTeam = IsInTeam(user.UserNick) };

    // ---- opponents ----

    /// <summary>Clans that are free for a war, or any clan by its name.</summary>
    /// <param name="look">Looks for them anew.</param>
    private static Node Opponents(ShownWhile when, out Action look)
    {
        var search = new TextEntry { MaxLength = TextRules.LongestClanName };
        var told = Frames.Text("", Theme.Small, Theme.Gold, side: -1).Wrapped();
        var clans = ClanTab.Clans(Found, out var enemies);
        look = Look;
        return Kit.Column(Entries.Writing(search, Words.ClanName, Signs.Search, Look),
            when.If(() => Found().Count == 0 && search.Text == "", SocialParts.Empty(Signs.Clan, Words.NoOpponents)),
            when.If(() => Found().Count == 0 && search.Text != "", SocialParts.Empty(Signs.Clan, Words.NoSuchClan)),
            when.If(static () => Found().Count > 0, clans), when.If(() => told.Text != "", Kit.Text(told)),
            when.If(() => enemies.HasActual, Buttons.Main(Words.DeclareWar, Declare, Signs.Flag).WhenSeen())).Gap(14).Grow().Named("Opponents");

        void Look()
        {
            told.Text = "";
            BrigadeBattlesController.FindOpponents(search.Text.Trim());
        }

        static IReadOnlyList<ClanItem> Found() => BrigadeBattlesController.Opponents;

        void Declare() => BrigadeBattlesController.DeclareBattle(Found().First(clan => ClanTab.TitleOf(clan) == enemies.ActualUser), text => told.Text = text);
    }

    // ---- wars ----

    /// <summary>The map, the two sides, and the time that is left as the largest thing on the screen.</summary>
    private static Node Next()
    {
        var (sides, left, text) = (new Sides(Theme.Title), Frames.Number("", Theme.Huge), Frames.Text("", Theme.Small, Theme.Soft).Wrapped());
        var map = new Node("Map") { new Plate { Radius = 0, Color = Theme.Well }, new Image() }.Size(MapSize, MapSize);
        return Kit.Row(map, Kit.Column(sides.Node, Kit.Text(left), Kit.Text(text)).Gap(4).Grow()).Gap(14).Pad(14).Card()
            .With(new NextWar { Map = map.Get<Image>()!, Sides = sides, Left = left, Text = text }).Named("NextWar");
    }

    /// <summary>The tags of both clans, the own one in the colour of friends.</summary>
    private sealed class Sides
    {
        private readonly Label _one, _other;

        public Sides(int size)
        {
            (_one, _other) = (Frames.Text("", size, weight: FontWeight.SemiBold), Frames.Text("", size, weight: FontWeight.SemiBold));
            Node = Kit.Row(Kit.Text(_one), Kit.Value("\u2013", size, Theme.Soft), Kit.Text(_other)).Gap(7).Along(0).Named("Sides");
        }

        public Node Node { get; }

        public void Show(BrigadeWar war)
        {
            (_one.Text, _other.Text) = ($"[{war.ChallangerTag}]", $"[{war.InvitedTag}]");
            (_one.Color, _other.Color) = war.IsChallenger ? (Theme.Friend, Theme.Enemy) : (Theme.Enemy, Theme.Friend);
        }
    }

    private static string Clockwise(double seconds) => TimeSpan.FromSeconds(Math.Max(0, seconds)).ToString(@"mm\:ss", CultureInfo.InvariantCulture);

    private sealed class NextWar : Component
    {
        public required Image Map { get; init; }
        public required Sides Sides { get; init; }
        public required Label Left { get; init; }
        public required Label Text { get; init; }

        private int _map = -1;
        private (BrigadeWar? War, int Second) _shown;

        public override void Frame()
        {
            var (war, left) = (BrigadeBattlesController.ActualBrigadeWar, BrigadeBattlesController.TimeToWar);
            if (left is { } seconds) Left.Color = seconds > BrigadeBattlesController.LastSeconds ? Theme.Text : Theme.Bad.Fade(seconds % 1 < 0.7 ? 1 : 0.4f); // it blinks
            if (war != null) ShowMap(war.MapID);
            if (_shown == (_shown = (war, left == null ? int.MinValue : (int)Math.Floor(left.Value)))) return;
            (Map.Node.IsOn, Sides.Node.IsOn, Left.Node.IsOn) = (war != null, war != null, left > 0);
            if (left != null) Left.Text = Clockwise(left.Value);
            Text.Text = war == null ? Words.NoWarNear : left > 0 ? Words.WarOnMap.With(Phrase.Of(Maps.All[war.MapID].Name)) : Words.WarGoesOn;
            if (war != null) Sides.Show(war);
        }

        /// <summary>It is drawn from the land itself, which those who fight there need soon anyway.</summary>
        private void ShowMap(int map)
        {
            if (_map == map || !Library.IsPrepared(Maps.All[map].Scene)) return;
            (_map, Map.Picture) = (map, MapScenes.Lands[map].FromAbove);
        }
    }

    private sealed class WarsView : Component
    {
        public required RowList Rows { get; init; }

        private IReadOnlyList<BrigadeWar> _shown = [];

        public override void Frame()
        {
            if (ReferenceEquals(_shown, BrigadeBattlesController.Wars)) return;
            _shown = BrigadeBattlesController.Wars;
            Rows.Show(_shown.Count);
        }
    }

    /// <summary>A war that has begun shows its result where its date stood, and the next one its countdown.</summary>
    private sealed class WarRow : Component
    {
        private readonly Sides _sides = new(Theme.Body);
        private readonly Label _when = Frames.Text("", Theme.Small, side: -1, weight: FontWeight.SemiBold), _era = Frames.Text("", Theme.Tiny, Theme.Faint), _left = Frames.Number("", Theme.Body);
        private BrigadeWar? _war;

        public static Node Make()
        {
            var (row, ground) = (new WarRow(), new Plate { Radius = 9 });
            ground.ShowChosen(false);
            return Kit.Row(row._sides.Node.Along(-1).Wide(175), Kit.Text(row._when), Kit.Space(), Kit.Text(row._era), Kit.Text(row._left)).Gap(12).Pad(15, 0)
                .With(ground, row).Named("War");
        }

        public void Show(BrigadeWar war)
        {
            _war = war;
            _sides.Show(war);
            _era.Text = war.IsModernEra ? Words.ModernEra : Words.WorldWarEra;
            (_when.Text, _when.Color) = war.HasWon switch
            {
                { } hasWon => ((string)war.Result!, hasWon ? Theme.Good : Theme.Bad),
                _ when war.IsOpen && war.SecondsLeft > 0 => ((Clock.Utc + TimeSpan.FromSeconds(war.SecondsLeft)).ToLocalTime().ToString("dd.MM HH:mm", CultureInfo.InvariantCulture), Theme.Text),
                _ when war.IsOpen => (Words.WarGoesOn, Theme.Gold),
                _ => (war.Result ?? Words.WarIsCounted, Theme.Gold),
            };
        }

        public override void Frame()
        {
            _left.Node.IsOn = _war != null && _war == BrigadeBattlesController.ActualBrigadeWar && _war.SecondsLeft > 0;
            if (_left.Node.IsOn) _left.Text = Clockwise(_war!.SecondsLeft);
        }
    }
}
