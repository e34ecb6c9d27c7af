using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>The card for the next clan war. It shows the map, both clans, and the time left in large digits.</summary>
internal sealed class NextWar : Component
{
    private const float MapSize = 152;

    public required Image MapImage { get; init; }
    public required ClanTags ClanTags { get; init; }
    public required Label TimeLeftLabel { get; init; }
    public required Label StatusLabel { get; init; }

    private int _mapId = -1;
    private (BrigadeWar? War, BrigadeWar? UndecidedWar, int SecondsLeft) _shownState;

    public static Node Build()
    {
        var nextWar = new NextWar
        {
            MapImage = new(),
            ClanTags = new(Theme.TitleFontSize),
            TimeLeftLabel = Labels.CreateNumberLabel("", Theme.HugeFontSize),
            StatusLabel = Labels.CreateLabel("", Theme.SmallFontSize, Theme.MutedText).WithWrapping(),
        };
        return Layout.Row().Gap(14).Pad(14).WithPanel().Named("NextWar").WithChildren(
            new Node("Map") { new RoundedPanel { Radius = 0, Color = Theme.SunkenSurface }, nextWar.MapImage }.Size(MapSize, MapSize),
            Layout.Column().Gap(4).Grow().WithChildren(
                nextWar.ClanTags.Node,
                Layout.Text(nextWar.TimeLeftLabel),
                Layout.Text(nextWar.StatusLabel))).With(nextWar);
    }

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
        if (secondsLeft != null) TimeLeftLabel.Text = WarList.FormatCountdown(secondsLeft.Value);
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
