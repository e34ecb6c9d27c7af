namespace Fenwaith.Content;

/// <summary>
/// The HUD of a battle. Its elements are placed along the edges, so that the centre of the screen stays free for aiming. This class defines
/// how they look, and the components that it adds define what they do.
/// </summary>
public static partial class BattleScreen
{
    private const float Margin = 25;

    /// <summary>
    /// Offset of the elements in the lower left corner, to the right and upwards. It makes room for the joystick on touch screens.
    /// </summary>
    private static Vector2 JoystickOffset => SystemUtils.IsMobilePlatform ? new(246, 133) : default;

    /// <summary>Dark background colour of the HUD.</summary>
    internal static readonly Color HudBackground = 0x0C142A;
    /// <summary>Dark background colour of the labels over vehicles and flags.</summary>
    private static readonly Color _labelBackground = 0x0C1220;

    /// <param name="map">The image of the minimap.</param>
    /// <param name="mapPositions">The positions on the map. If they include flags or bases, a team can also win the battle by capturing
    /// those.</param>
    public static Node Build(Picture map, BattlePositions? mapPositions = null)
    {
        var elements = new Elements(map, mapPositions);
        return new("BattleScreen")
        {
            new ScreenLayer(),
            new PointerCapture(),
            BoosterScreen.CreateIconList(),
            elements.Build(),
            Announcer.Build(),
        };
    }

    /// <summary>Darkens the sky behind the elements at the top of the screen.</summary>
    private static Node BuildTopGradient()
    {
        var background = new RoundedPanel { Radius = 0, Color = HudBackground.Fade(0.42f), BottomColor = HudBackground.Fade(0) };
        return new Node("UpperShade", size: new(0, 90)) { background }.PinToEdge(isTop: true);
    }

    private static Node BuildPing()
    {
        var label = Frames.CreateNumberLabel("", Theme.SmallFontSize, alignment: 1);
        label.HasOutline = true;
        var pingLabel = new PingLabel
        {
            Label = label,
            GoodColor = Theme.SuccessColor,
            MediumColor = Theme.PrimaryColor,
            BadColor = Theme.DangerColor,
        };
        // The ping is in a corner that vehicle names rarely cover.
        return Layout.Row(Layout.Text(label)).With(pingLabel).Pin(1, 1, 88, 38).Named("Ping");
    }
}
