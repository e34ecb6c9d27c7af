namespace Fenwaith.Content;

internal static class Minimap
{
    public const float Size = 185;

    public static HudMiniMap Create(Picture image)
    {
        // The icons of vehicles are positioned relative to the upper left corner of this node.
        var land = new Node("Land", size: new(Size)) { new Image { Picture = image }, new Clip() }.Pin(PinPoint.TopLeft);
        return new HudMiniMap { MapImage = land }.PlaceOn(new Node("HudMiniMap", size: new(Size))
        {
            new Node("Frame") { Frames.CreatePanel() }.Fill(margin: -5),
            land,
        }.Pin(PinPoint.TopLeft, BattleScreen.Margin, BattleScreen.Margin));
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

    private static Node BuildDot(Color color) =>
        new("Dot", size: new(12, 12)) { new RoundedPanel { Radius = 6, Color = color }.WithBorder(0x080C14, width: 2.5f) };

    private static readonly VectorIcon _arrowIcon = new(
        new IconPart([new(12, 0), new(22, 23), new(12, 18), new(2, 23)], Width: 0, Brightness: -0.85f),
        new IconPart([new(12, 4), new(19, 20), new(12, 16), new(5, 20)], Width: 0));
}
