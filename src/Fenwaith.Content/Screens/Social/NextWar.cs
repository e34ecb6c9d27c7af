namespace Fenwaith.Content;

/// <summary>The card for the next clan war. It shows the map, both clans, and the time left in large digits.</summary>
internal sealed class NextWar : Component
{
    private const float MapSize = 152;
    private const double BlinkVisibleSeconds = 0.7; // of each second

    private readonly WarSchedule _wars;
    private readonly WarCountdown _countdown;
    private readonly Image _mapImage = new();
    private readonly ClanTags _clanTags = new(Theme.TitleFontSize);
    private readonly Label _timeLeftLabel = Labels.CreateNumberLabel("", Theme.HugeFontSize);
    private readonly Label _statusLabel = Labels.CreateLabel("", Theme.SmallFontSize, Theme.MutedText).WithWrapping();
    private int _shownMapId = -1;
    private CardState? _shownState;

    private NextWar(WarSchedule wars, WarCountdown countdown)
    {
        _wars = wars;
        _countdown = countdown;
    }

    public static Node Build(WarSchedule wars, WarCountdown countdown)
    {
        var card = new NextWar(wars, countdown);
        return Layout.Row().Gap(14).Pad(14).WithPanel().Named("NextWar").WithChildren(
            new Node("Map") { new RoundedPanel { Radius = 0, Color = Theme.SunkenSurface }, card._mapImage }.Size(MapSize, MapSize),
            Layout.Column().Gap(4).Grow().WithChildren(
                card._clanTags.Node,
                Layout.Text(card._timeLeftLabel),
                Layout.Text(card._statusLabel))).With(card);
    }

    public override void OnFrame()
    {
        var war = _wars.CurrentWar;
        int? fullSecondsLeft = null;
        if (_countdown.SecondsLeft is { } secondsLeft)
        {
            fullSecondsLeft = (int)Math.Floor(secondsLeft);
            _timeLeftLabel.Color = GetCountdownColor(secondsLeft); // blinks more than once a second
        }
        if (war != null) ShowMap(war.MapID); // as soon as its image is ready
        var state = new CardState(war, _wars.UndecidedWar, fullSecondsLeft);
        if (state == _shownState) return;
        _shownState = state;
        Show(state);
    }

    private void Show(CardState state)
    {
        _mapImage.Node.IsOn = state.War != null;
        _clanTags.Node.IsOn = state.War != null;
        if (state.War != null) _clanTags.Show(state.War);
        _timeLeftLabel.Node.IsOn = state.IsCountingDown;
        if (state.SecondsLeft is { } secondsLeft) _timeLeftLabel.Text = WarList.FormatCountdown(secondsLeft);
        _statusLabel.Text = state.StatusText;
    }

    /// <summary>Returns the colour of the countdown, which blinks in the last seconds.</summary>
    private static Color GetCountdownColor(double secondsLeft)
    {
        if (secondsLeft > WarCountdown.FinalSeconds) return Theme.TextColor;
        return Theme.DangerColor.Fade(secondsLeft % 1 < BlinkVisibleSeconds ? 1 : 0.4f);
    }

    /// <summary>Shows the image of the map once the terrain, from which it is generated, has been loaded.</summary>
    private void ShowMap(int mapId)
    {
        if (_shownMapId != mapId && Library.IsPrepared(Maps.All[mapId].Scene))
        {
            _shownMapId = mapId;
            _mapImage.Picture = MapScenes.Designs[mapId].MinimapImage;
        }
        _mapImage.IsEnabled = _shownMapId == mapId;
    }

    /// <summary>What the card shows. It is only updated when this changes.</summary>
    /// <param name="War">The war that begins within the hour, or has just begun.</param>
    /// <param name="UndecidedWar">The war that has no result yet. It may be days away.</param>
    /// <param name="SecondsLeft">Full seconds until the war begins.</param>
    private readonly record struct CardState(ClanWar? War, ClanWar? UndecidedWar, int? SecondsLeft)
    {
        public bool IsCountingDown => SecondsLeft >= 0;

        public string StatusText
        {
            get
            {
                if (War != null && IsCountingDown)
                    return UiText.WarCountdownOnMap.Format(Phrase.FromLocalizedText(Maps.All[War.MapID].Name));
                if (War != null) return UiText.WarInProgress;
                if (UndecidedWar == null) return UiText.NoWarPlanned;
                return UndecidedWar.IsOpen ? UiText.WarIsPlanned : UiText.ProcessingWarResults;
            }
        }
    }
}
