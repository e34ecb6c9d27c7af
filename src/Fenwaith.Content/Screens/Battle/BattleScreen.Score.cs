namespace Fenwaith.Content;

// The elements at the top of the screen: the remaining time, both teams, and the minimap.
public static partial class BattleScreen
{
    private const int VehiclesPerTeam = GameNetwork.MaxGamePlayers / 2;

    /// <summary>
    /// The remaining time, and beside it an icon for each vehicle of both teams. Destroyed vehicles are shown as outlines.
    /// </summary>
    private static Node BuildScore(out Label timeLabel, out Label[] ownTeamCounts, out Label[] enemyTeamCounts)
    {
        var ownTeamIcons = BuildVehicleIcons(GameConfig.myteamColor);
        var enemyTeamIcons = BuildVehicleIcons(GameConfig.enemyColor);
        ownTeamCounts = CreateCountLabels(GameConfig.myteamColor);
        enemyTeamCounts = CreateCountLabels(GameConfig.enemyColor);
        timeLabel = Frames.CreateLabel("15:00", Theme.TitleFontSize, weight: FontWeight.SemiBold);
        var controller = new TeamIconsController { MyTeamIcons = ownTeamIcons, EnemyTeamIcons = enemyTeamIcons };
        return Layout.Row().Gap(6).With(controller).Pin(0.5f, 1, 0, 24).Named("Score").WithChildren(
            Layout.Row([.. ownTeamIcons.Reverse()]).Gap(0),
            Layout.Row([.. ownTeamCounts.Select(BuildCount)]),
            Layout.Row(Layout.Text(timeLabel)).Align(0).Size(145, 52).With(Frames.CreatePanel(12)),
            Layout.Row([.. enemyTeamCounts.Select(BuildCount)]),
            Layout.Row(enemyTeamIcons).Gap(0));
    }

    /// <summary>A label for each possible number of surviving vehicles. Only the label with the current number is visible.</summary>
    private static Label[] CreateCountLabels(Color color)
    {
        return [.. Enumerable.Range(0, VehiclesPerTeam + 1).Select(CreateLabel)];

        Label CreateLabel(int count)
        {
            var text = count.ToString(CultureInfo.InvariantCulture);
            return Frames.CreateLabel(text, Theme.HeadFontSize, color, weight: FontWeight.Bold, hasOutline: true);
        }
    }

    private static Node BuildCount(Label label)
    {
        var node = Layout.Text(label).Width(50).Named("Alive");
        node.IsOn = false;
        return node;
    }

    /// <summary>The vehicle icons of one team, in order from the centre of the screen outwards.</summary>
    private static Node[] BuildVehicleIcons(Color color)
    {
        return [.. Enumerable.Range(0, VehiclesPerTeam).Select(_ => BuildVehicleIcon())];

        Node BuildVehicleIcon() => new Node("Vehicle")
        {
            new Icon { Shape = _destroyedIcon, Color = color.Fade(0.55f) },
            Frames.CreateStretchedNode("Alive", new Icon { Shape = _vehicleIcon, Color = color }),
        }.Size(24, 24);
    }

    private static readonly VectorIcon _vehicleIcon = new(
        new IconPart([new(5, 4), new(19, 4), new(19, 14), new(12, 21), new(5, 14)], Width: 0));

    private static readonly VectorIcon _destroyedIcon = new(
        new IconPart([new(5, 4), new(19, 4), new(19, 14), new(12, 21), new(5, 14)], Width: 0, Brightness: -0.75f),
        new IconPart([new(6, 5), new(18, 5), new(18, 13.6f), new(12, 19.6f), new(6, 13.6f)], Width: 1.6f, Brightness: -0.2f));

    // ---- minimap ----

    private const float MinimapSize = 185;

    private static Node BuildMinimap(Picture image)
    {
        // The icons of vehicles are positioned relative to the upper left corner of this node.
        var land = new Node("Land", size: new(MinimapSize)) { new Image { Picture = image }, new Clip() }.Pin(0, 1);
        return new Node("HudMiniMap", size: new(MinimapSize))
        {
            new HudMiniMap { miniMapSprite = land },
            new Node("Frame") { Frames.CreatePanel() }.Fill(margin: -5),
            land,
        }.Pin(0, 1, Margin, Margin);
    }

    [Resource("2DUI/MiniMapMyTank")]
    internal static Node BuildOwnMarker() =>
        new("Own", size: new(19, 19)) { new Icon { Shape = _arrowIcon, Color = GameConfig.ownVehicleColor } };

    [Resource("2DUI/MiniMapEnemy")] internal static Node BuildEnemyMarker() => BuildDot(GameConfig.enemyColor);
    [Resource("2DUI/MiniMapFriend")] internal static Node BuildTeammateMarker() => BuildDot(GameConfig.myteamColor);

    [Resource("2DUI/MiniMapEyeShot")]
    internal static Node BuildFieldOfView() => new("View")
    {
        new CircleSector { Color = Color.White.Fade(0.1f), BorderColor = Color.White.Fade(0.75f), BorderWidth = 1.5f },
    };

    private static Node BuildDot(Color color)
    {
        Color borderColor = 0x080C14;
        return new("Dot", size: new(12, 12))
        {
            new RoundedPanel { Radius = 6, Color = color, BorderColor = borderColor, BorderBottomColor = borderColor, BorderWidth = 2.5f },
        };
    }

    private static readonly VectorIcon _arrowIcon = new(
        new IconPart([new(12, 0), new(22, 23), new(12, 18), new(2, 23)], Width: 0, Brightness: -0.85f),
        new IconPart([new(12, 4), new(19, 20), new(12, 16), new(5, 20)], Width: 0));
}
