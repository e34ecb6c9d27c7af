namespace Fenwaith.Content;

/// <summary>A list of all wars of the player's clan.</summary>
internal sealed class WarList : Component
{
    private readonly WarSchedule _wars;
    private readonly RowList _rows;
    private IReadOnlyList<ClanWar> _shownWars = [];

    private WarList(WarSchedule wars)
    {
        _wars = wars;
        _rows = new()
        {
            CreateRow = () => WarRow.Build(wars),
            FillRow = (row, index) => row.Get<WarRow>()!.Show(_shownWars[index]),
        };
    }

    public static Node Build(WarSchedule wars)
    {
        var list = new WarList(wars);
        return ScrollViews.BuildList(list._rows).With(list);
    }

    public override void OnFrame()
    {
        if (ReferenceEquals(_shownWars, _wars.All)) return; // the schedule replaces its list when anything changes
        _shownWars = _wars.All;
        _rows.Show(_shownWars.Count);
    }

    /// <summary>Formats the time left until a war that begins within the hour.</summary>
    public static string FormatCountdown(double seconds) =>
        TimeSpan.FromSeconds(Math.Max(0, seconds)).ToString(@"mm\:ss", CultureInfo.InvariantCulture);

    /// <summary>A row with a clan war: its date or result, or a countdown. Wars that have begun are darker.</summary>
    private sealed class WarRow(WarSchedule schedule) : Component
    {
        private readonly ClanTags _clanTags = new(Theme.BodyFontSize);
        private readonly Label _statusLabel =
            Labels.CreateLabel("", Theme.SmallFontSize, alignment: Alignment.Start, weight: FontWeight.SemiBold);
        private readonly Label _eraLabel = Labels.CreateLabel("", Theme.TinyFontSize, Theme.FaintText);
        private readonly Label _timeLeftLabel = Labels.CreateNumberLabel("", Theme.BodyFontSize);
        private readonly RoundedPanel _background = RowBackground.Create();
        private ClanWar? _war;

        public static Node Build(WarSchedule schedule)
        {
            var row = new WarRow(schedule);
            return Layout.Row().Gap(12).Pad(15, 0).With(row._background, row).Named("War").WithChildren(
                row._clanTags.Node.Align(Alignment.Start).Width(175),
                Layout.Text(row._statusLabel),
                Layout.Space(),
                Layout.Text(row._eraLabel),
                Layout.Text(row._timeLeftLabel));
        }

        public void Show(ClanWar war)
        {
            _war = war;
            _background.ShowSelected(isSelected: false); // restores the normal colours
            if (!IsUpcoming(war)) _background.Color = Theme.SunkenSurface;
            _clanTags.Show(war);
            _eraLabel.Text = war.IsModernEra ? UiText.ModernEra : UiText.WorldWarEra;
            (_statusLabel.Text, _statusLabel.Color) = GetStatus(war);
        }

        private static bool IsUpcoming(ClanWar war) => war.IsOpen && war.SecondsLeft > 0;

        private static (string Text, Color Color) GetStatus(ClanWar war)
        {
            if (war.HasWon is { } hasWon) return (war.Result!, hasWon ? Theme.SuccessColor : Theme.DangerColor);
            if (IsUpcoming(war)) return (FormatStartTime(war), Theme.TextColor);
            if (war.IsOpen) return (UiText.WarInProgress, Theme.Gold);
            // a result that is neither a victory nor a defeat
            return (war.Result ?? UiText.ProcessingWarResults, Theme.Gold);
        }

        private static string FormatStartTime(ClanWar war)
        {
            var time = Clock.Utc + TimeSpan.FromSeconds(war.SecondsLeft);
            return time.ToLocalTime().ToString("dd.MM HH:mm", CultureInfo.InvariantCulture);
        }

        public override void OnFrame()
        {
            var countedDownWar = _war is { SecondsLeft: > 0 } && _war == schedule.CurrentWar ? _war : null;
            _timeLeftLabel.Node.IsOn = countedDownWar != null;
            if (countedDownWar != null) _timeLeftLabel.Text = FormatCountdown(countedDownWar.SecondsLeft);
        }
    }
}
