using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>Shows the clan's wars: the next one large, all of them as rows.</summary>
internal static class ClanWars
{
    private const float MapSize = 152;

    /// <summary>The next war: map, opponents, and the time left in the largest digits of the screen.</summary>
    public static Node Next()
    {
        var sides = new Sides(Theme.Title);
        var map = new Image();
        var card = Kit.Row().Gap(14).Pad(14).Card().Named("NextWar").And(
            new Node("Map") { new RoundBox { Radius = 0, Color = Theme.Well }, map }.Size(MapSize, MapSize),
            Kit.Column().Gap(4).Grow().And(
                sides.Node,
                Kit.Number(out var left, Theme.Huge),
                Kit.Lines(out var text, Theme.Small, Theme.Soft)));
        return card.With(new NextWar { Map = map, Sides = sides, Left = left, Text = text });
    }

    public static Node All()
    {
        var rows = new RowList { CreateRow = WarRow.Make, FillRow = Fill };
        return Scrolls.List(rows).With(new WarsView { Rows = rows });

        static void Fill(Node row, int number) => row.Get<WarRow>()!.Show(BrigadeBattlesController.Wars[number]);
    }

    private static string FormatCountdown(double seconds) =>
        TimeSpan.FromSeconds(Math.Max(0, seconds)).ToString(@"mm\:ss", CultureInfo.InvariantCulture);

    /// <summary>The tags of both clans, the player's own in the colour of friends.</summary>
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
        public required Label Left { get; init; }
        public required Label Text { get; init; }

        private int _map = -1;
        private (BrigadeWar? War, BrigadeWar? Other, int Second) _shown;

        public override void Frame()
        {
            var war = BrigadeBattlesController.ActualBrigadeWar;
            var left = BrigadeBattlesController.TimeToWar;
            if (left != null) Left.Color = ColorOf(left.Value);
            if (war != null) ShowMap(war.MapID);
            var other = BrigadeBattlesController.UndecidedWar;
            var now = (war, other, left == null ? int.MinValue : (int)Math.Floor(left.Value));
            if (_shown == now) return;
            _shown = now;
            Map.Node.IsOn = Sides.Node.IsOn = war != null;
            Left.Node.IsOn = left > 0;
            if (left != null) Left.Text = FormatCountdown(left.Value);
            Text.Text = war switch
            {
                null when other == null => Words.NoWarPlanned,
                null => other.IsOpen ? Words.WarIsPlanned : Words.ProcessingWarResults,
                _ when left > 0 => Words.WarOnMap.With(Phrase.Of(Maps.All[war.MapID].Name)),
                _ => Words.WarInProgress,
            };
            if (war != null) Sides.Show(war);
        }

        /// <summary>The colour of the countdown, which blinks in the last seconds.</summary>
        private static Color ColorOf(double left)
        {
            if (left > BrigadeBattlesController.FinalCountdownSeconds) return Theme.Text;
            return Theme.Bad.Fade(left % 1 < 0.7 ? 1 : 0.4f);
        }

        /// <summary>
        /// Shows the map's picture once the map's terrain has loaded, because the picture is made from it. Players of the war will need the
        /// terrain soon anyway.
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
    /// A row for a war. Before the start it shows the date and, for the next war, a countdown; later it is darker and shows the result.
    /// </summary>
    private sealed class WarRow : Component
    {
        private readonly Sides _sides = new(Theme.Body);
        private readonly Label _when = Frames.Text("", Theme.Small, side: -1, weight: FontWeight.SemiBold);
        private readonly Label _era = Frames.Text("", Theme.Tiny, Theme.Faint);
        private readonly Label _left = Frames.Number("", Theme.Body);
        private readonly RoundBox _background = new() { Radius = 9 };
        private BrigadeWar? _war;

        public static Node Make()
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
            if (!war.IsOpen || war.SecondsLeft <= 0) _background.Color = Theme.Well; // it has begun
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
