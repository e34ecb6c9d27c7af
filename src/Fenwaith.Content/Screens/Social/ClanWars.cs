using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>Shows the clan's wars: the next war on a large card, and all wars in a list.</summary>
internal static class ClanWars
{
    private const float MapSize = 152;

    /// <summary>The card for the next war. It shows the map, both clans, and the time left in large digits.</summary>
    public static Node BuildNextWar()
    {
        var sides = new Sides(Theme.Title);
        var map = new Image();
        var card = Kit.Row().Gap(14).Pad(14).Card().Named("NextWar").And(
            new Node("Map") { new RoundBox { Radius = 0, Color = Theme.Well }, map }.Size(MapSize, MapSize),
            Kit.Column().Gap(4).Grow().And(
                sides.Node,
                Kit.Number(out var left, Theme.Huge),
                Kit.Lines(out var text, Theme.Small, Theme.Soft)));
        return card.With(new NextWar { Map = map, Sides = sides, TimeLeftLabel = left, StatusLabel = text });
    }

    public static Node BuildWarList()
    {
        var rows = new RowList { CreateRow = WarRow.Build, FillRow = Fill };
        return Scrolls.List(rows).With(new WarsView { Rows = rows });

        static void Fill(Node row, int number) => row.Get<WarRow>()!.Show(BrigadeBattlesController.Wars[number]);
    }

    private static string FormatCountdown(double seconds) =>
        TimeSpan.FromSeconds(Math.Max(0, seconds)).ToString(@"mm\:ss", CultureInfo.InvariantCulture);

    /// <summary>The tags of the two clans in a war. The tag of the player's own clan has the colour of the player's team.</summary>
    private sealed class Sides
    {
        private readonly Label _challenger, _invited;

        public Sides(int size) => Node = Kit.Row().Gap(7).Align(0).Named("Sides").And(
            Kit.Text(out _challenger, size, weight: FontWeight.SemiBold),
            Kit.Value("\u2013", size, Theme.Soft),
            Kit.Text(out _invited, size, weight: FontWeight.SemiBold));

        public Node Node { get; }

        public void Show(BrigadeWar war)
        {
            _challenger.Text = $"[{war.ChallangerTag}]";
            _challenger.Color = war.IsChallenger ? Theme.Friend : Theme.Enemy;
            _invited.Text = $"[{war.InvitedTag}]";
            _invited.Color = war.IsChallenger ? Theme.Enemy : Theme.Friend;
        }
    }

    private sealed class NextWar : Component
    {
        public required Image Map { get; init; }
        public required Sides Sides { get; init; }
        public required Label TimeLeftLabel { get; init; }
        public required Label StatusLabel { get; init; }

        private int _map = -1;
        private (BrigadeWar? War, BrigadeWar? Other, int Second) _shown;

        public override void Frame()
        {
            var war = BrigadeBattlesController.ActualBrigadeWar;
            var left = BrigadeBattlesController.TimeToWar;
            if (left != null) TimeLeftLabel.Color = ColorOf(left.Value);
            if (war != null) ShowMap(war.MapID);
            var other = BrigadeBattlesController.UndecidedWar;
            var now = (war, other, left == null ? int.MinValue : (int)Math.Floor(left.Value));
            if (_shown == now) return;
            _shown = now;
            Map.Node.IsOn = Sides.Node.IsOn = war != null;
            TimeLeftLabel.Node.IsOn = left > 0;
            if (left != null) TimeLeftLabel.Text = FormatCountdown(left.Value);
            StatusLabel.Text = war switch
            {
                null when other == null => Words.NoWarPlanned,
                null => other.IsOpen ? Words.WarIsPlanned : Words.ProcessingWarResults,
                _ when left > 0 => Words.WarOnMap.With(Phrase.Of(Maps.All[war.MapID].Name)),
                _ => Words.WarInProgress,
            };
            if (war != null) Sides.Show(war);
        }

        /// <summary>Returns the colour of the countdown, which blinks in the last seconds.</summary>
        private static Color ColorOf(double left)
        {
            if (left > BrigadeBattlesController.FinalCountdownSeconds) return Theme.Text;
            return Theme.Bad.Fade(left % 1 < 0.7 ? 1 : 0.4f);
        }

        /// <summary>
        /// Shows the image of the map once the map's terrain has been loaded, because the image is generated from the terrain. Players who
        /// take part in the war will need the terrain soon anyway.
        /// </summary>
        private void ShowMap(int map)
        {
            if (_map != map && Library.IsPrepared(Maps.All[map].Scene))
            {
                _map = map;
                Map.Picture = MapScenes.Designs[map].Minimap;
            }
            Map.IsEnabled = _map == map;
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

    /// <summary>
    /// A row with a clan war. Before the war starts, the row shows the date and, if it is the next war, a countdown. Afterwards, the row is
    /// darker and shows the result.
    /// </summary>
    private sealed class WarRow : Component
    {
        private readonly Sides _sides = new(Theme.Body);
        private readonly Label _when = Frames.Text("", Theme.Small, side: -1, weight: FontWeight.SemiBold);
        private readonly Label _era = Frames.Text("", Theme.Tiny, Theme.Faint);
        private readonly Label _left = Frames.Number("", Theme.Body);
        private readonly RoundBox _background = new() { Radius = 9 };
        private BrigadeWar? _war;

        public static Node Build()
        {
            var row = new WarRow();
            return Kit.Row().Gap(12).Pad(15, 0).With(row._background, row).Named("War").And(
                row._sides.Node.Align(-1).Width(175),
                Kit.Text(row._when),
                Kit.Space(),
                Kit.Text(row._era),
                Kit.Text(row._left));
        }

        public void Show(BrigadeWar war)
        {
            _war = war;
            _background.ShowSelected(false);
            if (!war.IsOpen || war.SecondsLeft <= 0) _background.Color = Theme.Well; // the war has begun
            _sides.Show(war);
            _era.Text = war.IsModernEra ? Words.ModernEra : Words.WorldWarEra;
            (_when.Text, _when.Color) = war.HasWon switch
            {
                { } hasWon => ((string)war.Result!, hasWon ? Theme.Good : Theme.Bad),
                _ when war.IsOpen && war.SecondsLeft > 0 => (Beginning(war), Theme.Text),
                _ when war.IsOpen => (Words.WarInProgress, Theme.Gold),
                _ => (war.Result ?? Words.ProcessingWarResults, Theme.Gold),
            };
        }

        private static string Beginning(BrigadeWar war)
        {
            var time = Clock.Utc + TimeSpan.FromSeconds(war.SecondsLeft);
            return time.ToLocalTime().ToString("dd.MM HH:mm", CultureInfo.InvariantCulture);
        }

        public override void Frame()
        {
            var isNext = _war != null && _war == BrigadeBattlesController.ActualBrigadeWar;
            _left.Node.IsOn = isNext && _war!.SecondsLeft > 0;
            if (_left.Node.IsOn) _left.Text = FormatCountdown(_war!.SecondsLeft);
        }
    }
}
