namespace Fenwaith.Content;

/// <summary>A list of all wars of the player's clan.</summary>
internal sealed class WarList : Component
{
    public required RowList Rows { get; init; }

    private IReadOnlyList<BrigadeWar> _shownWars = [];

    public static Node Build()
    {
        var rows = new RowList { CreateRow = WarRow.Build, FillRow = FillRow };
        return ScrollViews.BuildList(rows).With(new WarList { Rows = rows });

        static void FillRow(Node row, int index) => row.Get<WarRow>()!.Show(Social.Wars.All[index]);
    }

    public override void OnFrame()
    {
        if (ReferenceEquals(_shownWars, Social.Wars.All)) return;
        _shownWars = Social.Wars.All;
        Rows.Show(_shownWars.Count);
    }

    /// <summary>Formats the time left until a war.</summary>
    public static string FormatCountdown(double seconds) =>
        TimeSpan.FromSeconds(Math.Max(0, seconds)).ToString(@"mm\:ss", CultureInfo.InvariantCulture);

    /// <summary>
    /// A row with a clan war. Before the war starts, the row shows the date and, if it is the next war, a countdown. Afterwards, the row is
    /// darker and shows the result.
    /// </summary>
    private sealed class WarRow : Component
    {
        private readonly ClanTags _clanTags = new(Theme.BodyFontSize);
        private readonly Label _statusLabel = Labels.CreateLabel("", Theme.SmallFontSize, Theme.TextColor, Alignment.Start, FontWeight.SemiBold);
        private readonly Label _eraLabel = Labels.CreateLabel("", Theme.TinyFontSize, Theme.FaintText);
        private readonly Label _timeLeftLabel = Labels.CreateNumberLabel("", Theme.BodyFontSize);
        private readonly RoundedPanel _background = new() { Radius = 9 };
        private BrigadeWar? _war;

        public static Node Build()
        {
            var row = new WarRow();
            return Layout.Row().Gap(12).Pad(15, 0).With(row._background, row).Named("War").WithChildren(
                row._clanTags.Node.Align(Alignment.Start).Width(175),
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
            var war = _war is { SecondsLeft: > 0 } && _war == Social.Wars.CurrentWar ? _war : null;
            _timeLeftLabel.Node.IsOn = war != null;
            if (war != null) _timeLeftLabel.Text = FormatCountdown(war.SecondsLeft);
        }
    }
}
