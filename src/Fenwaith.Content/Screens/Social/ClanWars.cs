using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>Shows the clan's wars: the next war on a large card, and all wars in a list.</summary>
internal static class ClanWars
{
    private const float MapSize = 152;

    /// <summary>The card for the next war. It shows the map, both clans, and the time left in large digits.</summary>
    public static Node BuildNextWar()
    {
        var nextWar = new NextWar
        {
            MapImage = new(),
            ClanTags = new(Theme.TitleFontSize),
            TimeLeftLabel = Frames.CreateNumberLabel("", Theme.HugeFontSize),
            StatusLabel = Frames.CreateLabel("", Theme.SmallFontSize, Theme.MutedText).WithWrapping(),
        };
        return Layout.Row().Gap(14).Pad(14).WithPanel().Named("NextWar").WithChildren(
            new Node("Map") { new RoundedPanel { Radius = 0, Color = Theme.SunkenSurface }, nextWar.MapImage }.Size(MapSize, MapSize),
            Layout.Column().Gap(4).Grow().WithChildren(
                nextWar.ClanTags.Node,
                Layout.Text(nextWar.TimeLeftLabel),
                Layout.Text(nextWar.StatusLabel))).With(nextWar);
    }

    public static Node BuildWarList()
    {
        var rows = new RowList { CreateRow = WarRow.Build, FillRow = FillRow };
        return ScrollViews.BuildList(rows).With(new WarListView { Rows = rows });

        static void FillRow(Node row, int index) => row.Get<WarRow>()!.Show(Social.Wars.All[index]);
    }

    private static string FormatCountdown(double seconds) =>
        TimeSpan.FromSeconds(Math.Max(0, seconds)).ToString(@"mm\:ss", CultureInfo.InvariantCulture);

    /// <summary>The tags of the two clans in a war. The tag of the player's own clan has the colour of the player's team.</summary>
    private sealed class ClanTags
    {
        private readonly Label _challengerLabel, _invitedLabel;

        public ClanTags(int fontSize)
        {
            _challengerLabel = Frames.CreateLabel("", fontSize, weight: FontWeight.SemiBold);
            _invitedLabel = Frames.CreateLabel("", fontSize, weight: FontWeight.SemiBold);
            Node = Layout.Row().Gap(7).Align(0).Named("Sides").WithChildren(
                Layout.Text(_challengerLabel),
                Layout.BuildValue("\u2013", fontSize, Theme.MutedText),
                Layout.Text(_invitedLabel));
        }

        public Node Node { get; }

        public void Show(BrigadeWar war)
        {
            _challengerLabel.Text = $"[{war.ChallangerTag}]";
            _challengerLabel.Color = war.IsChallenger ? Theme.Friend : Theme.Enemy;
            _invitedLabel.Text = $"[{war.InvitedTag}]";
            _invitedLabel.Color = war.IsChallenger ? Theme.Enemy : Theme.Friend;
        }
    }

    private sealed class NextWar : Component
    {
        public required Image MapImage { get; init; }
        public required ClanTags ClanTags { get; init; }
        public required Label TimeLeftLabel { get; init; }
        public required Label StatusLabel { get; init; }

        private int _mapId = -1;
        private (BrigadeWar? War, BrigadeWar? UndecidedWar, int SecondsLeft) _shownState;

        public override void OnFrame()
        {
            var war = Social.Wars.CurrentWar;
            var secondsLeft = Social.WarCountdown.SecondsLeft;
            if (secondsLeft != null) TimeLeftLabel.Color = GetCountdownColor(secondsLeft.Value);
            if (war != null) ShowMap(war.MapID);
            var undecidedWar = Social.Wars.UndecidedWar;
            var state = (war, undecidedWar, secondsLeft == null ? int.MinValue : (int)Math.Floor(secondsLeft.Value));
            if (_shownState == state) return;
            _shownState = state;
            MapImage.Node.IsOn = ClanTags.Node.IsOn = war != null;
            TimeLeftLabel.Node.IsOn = secondsLeft > 0;
            if (secondsLeft != null) TimeLeftLabel.Text = FormatCountdown(secondsLeft.Value);
            StatusLabel.Text = war switch
            {
                null when undecidedWar == null => UiText.NoWarPlanned,
                null => undecidedWar.IsOpen ? UiText.WarIsPlanned : UiText.ProcessingWarResults,
                _ when secondsLeft > 0 => UiText.WarCountdownOnMap.Format(Phrase.FromLocalizedText(Maps.All[war.MapID].Name)),
                _ => UiText.WarInProgress,
            };
            if (war != null) ClanTags.Show(war);
        }

        /// <summary>Returns the colour of the countdown, which blinks in the last seconds.</summary>
        private static Color GetCountdownColor(double secondsLeft)
        {
            if (secondsLeft > WarCountdown.FinalSeconds) return Theme.TextColor;
            return Theme.DangerColor.Fade(secondsLeft % 1 < 0.7 ? 1 : 0.4f);
        }

        /// <summary>
        /// Shows the image of the map once the map's terrain has been loaded, because the image is generated from the terrain.
        /// </summary>
        private void ShowMap(int mapId)
        {
            if (_mapId != mapId && Library.IsPrepared(Maps.All[mapId].Scene))
            {
                _mapId = mapId;
                MapImage.Picture = MapScenes.Designs[mapId].MinimapImage;
            }
            MapImage.IsEnabled = _mapId == mapId;
        }
    }

    private sealed class WarListView : Component
    {
        public required RowList Rows { get; init; }

        private IReadOnlyList<BrigadeWar> _shownWars = [];

        public override void OnFrame()
        {
            if (ReferenceEquals(_shownWars, Social.Wars.All)) return;
            _shownWars = Social.Wars.All;
            Rows.Show(_shownWars.Count);
        }
    }

    /// <summary>
    /// A row with a clan war. Before the war starts, the row shows the date and, if it is the next war, a countdown. Afterwards, the row is
    /// darker and shows the result.
    /// </summary>
    private sealed class WarRow : Component
    {
        private readonly ClanTags _clanTags = new(Theme.BodyFontSize);
        private readonly Label _statusLabel = Frames.CreateLabel("", Theme.SmallFontSize, alignment: -1, weight: FontWeight.SemiBold);
        private readonly Label _eraLabel = Frames.CreateLabel("", Theme.TinyFontSize, Theme.FaintText);
        private readonly Label _timeLeftLabel = Frames.CreateNumberLabel("", Theme.BodyFontSize);
        private readonly RoundedPanel _background = new() { Radius = 9 };
        private BrigadeWar? _war;

        public static Node Build()
        {
            var row = new WarRow();
            return Layout.Row().Gap(12).Pad(15, 0).With(row._background, row).Named("War").WithChildren(
                row._clanTags.Node.Align(-1).Width(175),
                Layout.Text(row._statusLabel),
                Layout.Space(),
                Layout.Text(row._eraLabel),
                Layout.Text(row._timeLeftLabel));
        }

        public void Show(BrigadeWar war)
        {
            _war = war;
            _background.ShowSelected(false);
            if (!war.IsOpen || war.SecondsLeft <= 0) _background.Color = Theme.SunkenSurface; // the war has begun
            _clanTags.Show(war);
            _eraLabel.Text = war.IsModernEra ? UiText.ModernEra : UiText.WorldWarEra;
            (_statusLabel.Text, _statusLabel.Color) = war.HasWon switch
            {
                { } hasWon => ((string)war.Result!, hasWon ? Theme.SuccessColor : Theme.DangerColor),
                _ when war.IsOpen && war.SecondsLeft > 0 => (FormatStartTime(war), Theme.TextColor),
                _ when war.IsOpen => (UiText.WarInProgress, Theme.Gold),
                _ => (war.Result ?? UiText.ProcessingWarResults, Theme.Gold),
            };
        }

        private static string FormatStartTime(BrigadeWar war)
        {
            var time = Clock.Utc + TimeSpan.FromSeconds(war.SecondsLeft);
            return time.ToLocalTime().ToString("dd.MM HH:mm", CultureInfo.InvariantCulture);
        }

        public override void OnFrame()
        {
            var isNext = _war != null && _war == Social.Wars.CurrentWar;
            _timeLeftLabel.Node.IsOn = isNext && _war!.SecondsLeft > 0;
            if (_timeLeftLabel.Node.IsOn) _timeLeftLabel.Text = FormatCountdown(_war!.SecondsLeft);
        }
    }
}
