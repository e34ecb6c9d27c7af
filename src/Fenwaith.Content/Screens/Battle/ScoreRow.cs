namespace Fenwaith.Content;

/// <summary>The remaining time, and for both teams the number of living vehicles and an icon for each vehicle.</summary>
internal static class ScoreRow
{
    public const float Bottom = 84; // distance from the top of the screen to the bottom of this row
    private const int VehiclesPerTeam = GameNetwork.MaxGamePlayers / 2;

    public static ScorePanel Create()
    {
        var score = new ScorePanel
        {
            TimeLeft = Labels.CreateLabel("15:00", Theme.TitleFontSize, weight: FontWeight.SemiBold),
            OwnTeamCounts = CreateCountLabels(GameConfig.myteamColor),
            EnemyTeamCounts = CreateCountLabels(GameConfig.enemyColor),
            TeamIcons = new TeamIcons
            {
                OwnTeamIcons = BuildVehicleIcons(GameConfig.myteamColor),
                EnemyTeamIcons = BuildVehicleIcons(GameConfig.enemyColor),
            },
        };
        score.TeamIcons.PlaceOn(Layout.Row().Gap(6).Pin(PinPoint.Top, insetY: 24).Named("Score").WithChildren(
            Layout.Row([.. score.TeamIcons.OwnTeamIcons.Reverse()]).Gap(0), // the first icon is next to the number
            Layout.Row([.. score.OwnTeamCounts.Select(BuildCount)]),
            Layout.Row(Layout.Text(score.TimeLeft)).Align(Alignment.Centre).Size(145, 52).With(Frames.CreatePanel(radius: 12)),
            Layout.Row([.. score.EnemyTeamCounts.Select(BuildCount)]),
            Layout.Row([.. score.TeamIcons.EnemyTeamIcons]).Gap(0)));
        return score;
    }

    /// <summary>A label for each number of living vehicles, from 0 up. Only the current one is shown.</summary>
    private static Label[] CreateCountLabels(Color color) =>
    [
        .. from count in Enumerable.Range(0, VehiclesPerTeam + 1)
           let text = count.ToString(CultureInfo.InvariantCulture)
           select Labels.CreateLabel(text, Theme.HeadFontSize, color, weight: FontWeight.Bold, hasOutline: true),
    ];

    private static Node BuildCount(Label label)
    {
        var node = Layout.Text(label).Width(50).Named("Alive");
        node.IsOn = false;
        return node;
    }

    /// <summary>The vehicle icons of one team, in order from the centre of the screen outwards.</summary>
    private static Node[] BuildVehicleIcons(Color color) =>
        [.. Enumerable.Range(0, VehiclesPerTeam).Select(_ => BuildVehicleIcon(color))];

    private static Node BuildVehicleIcon(Color color) => new Node("Vehicle")
    {
        new Icon { Shape = _destroyedIcon, Color = color.Fade(0.55f) },
        Layout.CreateStretchedNode("Alive", new Icon { Shape = _vehicleIcon, Color = color }), // covers the other icon
    }.Size(24, 24);

    private static readonly IconPart _shieldShape = new([new(5, 4), new(19, 4), new(19, 14), new(12, 21), new(5, 14)], Width: 0);
    private static readonly VectorIcon _vehicleIcon = new(_shieldShape);
    private static readonly VectorIcon _destroyedIcon = new(
        _shieldShape with { Brightness = -0.75f },
        new IconPart([new(6, 5), new(18, 5), new(18, 13.6f), new(12, 19.6f), new(6, 13.6f)], Width: 1.6f, Brightness: -0.2f));
}
