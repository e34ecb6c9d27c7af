namespace Fenwaith.Content;

// The elements at the top of the screen: the remaining time, both teams, and the minimap.
public static partial class BattleScreen
{
    private const int VehiclesPerTeam = GameNetwork.MaxGamePlayers / 2;

    /// <summary>
    /// The remaining time, and beside it an icon for each vehicle of both teams. Destroyed vehicles are shown as outlines.
    /// </summary>
    private static Node Score(out Label time, out Label[] friends, out Label[] enemies)
    {
        var own = VehicleIcons(GameConfig.myteamColor);
        var others = VehicleIcons(GameConfig.enemyColor);
        friends = Counts(GameConfig.myteamColor);
        enemies = Counts(GameConfig.enemyColor);
        time = Frames.Text("15:00", Theme.Title, weight: FontWeight.SemiBold);
        var icons = new TeamIconsController { MyTeamIcons = own, EnemyTeamIcons = others };
        return Kit.Row().Gap(6).With(icons).Pin(0.5f, 1, 0, 24).Named("Score").And(
            Kit.Row([.. own.Reverse()]).Gap(0),
            Kit.Row([.. friends.Select(Count)]),
            Kit.Row(Kit.Text(time)).Align(0).Size(145, 52).With(Frames.Panel(12)),
            Kit.Row([.. enemies.Select(Count)]),
            Kit.Row(others).Gap(0));
    }

    /// <summary>A label for each possible number of surviving vehicles. Only the label with the current number is visible.</summary>
    private static Label[] Counts(Color color)
    {
        return [.. Enumerable.Range(0, VehiclesPerTeam + 1).Select(Number)];

        Label Number(int count)
        {
            var text = count.ToString(CultureInfo.InvariantCulture);
            return Frames.Text(text, Theme.Head, color, weight: FontWeight.Bold, hasShade: true);
        }
    }

    private static Node Count(Label number)
    {
        var count = Kit.Text(number).Width(50).Named("Alive");
        count.IsOn = false;
        return count;
    }

    /// <summary>The vehicle icons of one team, in order from the centre of the screen outwards.</summary>
    private static Node[] VehicleIcons(Color color)
    {
        return [.. Enumerable.Range(0, VehiclesPerTeam).Select(_ => Vehicle())];

        Node Vehicle() => new Node("Vehicle")
        {
            new Icon { Shape = _destroyedIcon, Color = color.Fade(0.55f) },
            Frames.Stretched("Alive", new Icon { Shape = _vehicleIcon, Color = color }),
        }.Size(24, 24);
    }

    private static readonly VectorIcon _vehicleIcon = new(
        new IconPart([new(5, 4), new(19, 4), new(19, 14), new(12, 21), new(5, 14)], Width: 0));

    private static readonly VectorIcon _destroyedIcon = new(
        new IconPart([new(5, 4), new(19, 4), new(19, 14), new(12, 21), new(5, 14)], Width: 0, Light: -0.75f),
        new IconPart([new(6, 5), new(18, 5), new(18, 13.6f), new(12, 19.6f), new(6, 13.6f)], Width: 1.6f, Light: -0.2f));

    // ---- minimap ----

    private const float MinimapSize = 185;

    private static Node Minimap(Picture picture)
    {
        // The icons of vehicles are positioned relative to the upper left corner of this node.
        var land = new Node("Land", size: new(MinimapSize)) { new Image { Picture = picture }, new Clip() }.Pin(0, 1);
        return new Node("HudMiniMap", size: new(MinimapSize))
        {
            new HudMiniMap { miniMapSprite = land },
            new Node("Frame") { Frames.Panel() }.Fill(margin: -5),
            land,
        }.Pin(0, 1, Margin, Margin);
    }

    [Resource("2DUI/MiniMapMyTank")]
    internal static Node OwnDot() =>
        new("Own", size: new(19, 19)) { new Icon { Shape = _arrow, Color = GameConfig.ownColor } };

    [Resource("2DUI/MiniMapEnemy")] internal static Node EnemyDot() => BuildDot(GameConfig.enemyColor);
    [Resource("2DUI/MiniMapFriend")] internal static Node FriendDot() => BuildDot(GameConfig.myteamColor);

    [Resource("2DUI/MiniMapEyeShot")]
    internal static Node BuildFieldOfView() => new("View")
    {
        new Slice { Color = Color.White.Fade(0.1f), BorderColor = Color.White.Fade(0.75f), LineWidth = 1.5f },
    };

    private static Node BuildDot(Color color)
    {
        Color rim = 0x080C14;
        return new("Dot", size: new(12, 12))
        {
            new RoundBox { Radius = 6, Color = color, BorderColor = rim, LineBottom = rim, LineWidth = 2.5f },
        };
    }

    private static readonly VectorIcon _arrow = new(
        new IconPart([new(12, 0), new(22, 23), new(12, 18), new(2, 23)], Width: 0, Light: -0.85f),
        new IconPart([new(12, 4), new(19, 20), new(12, 16), new(5, 20)], Width: 0));
}
