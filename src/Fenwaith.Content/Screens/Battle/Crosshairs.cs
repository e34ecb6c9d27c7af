namespace Fenwaith.Content;

/// <summary>Creates the gun sights, where the player looks, and the reticle, where the gun points.</summary>
internal static class Crosshairs
{
    internal static readonly Color ShadowColor = ((Color)0x080C14).Fade(0.45f);

    public static GunSights CreateGunSights(PlayerCommands commands) => new()
    {
        NormalParent = new Node("Normal").Fill(),
        SniperParent = new Node("Zoomed").Fill(),
        Reticle = CreateReticle(),
        HitMarker = HitMarkerView.Build(),
        SniperBorder = Layout.CreateStretchedNode("SniperBorder", new Image { Picture = _scopeBorderImage }, isOn: false),
        CameraButton = HudButtons.BuildCameraButton().WhenPressed(commands.ChangeCameraDistance),
    };

    /// <summary>The reticle. Its four arcs widen and narrow with the gun's spread.</summary>
    private static Reticle CreateReticle()
    {
        Arc[] shadowArcs = [.. CreateQuarterArcs(width: 5, 0.055f, ShadowColor)];
        Arc[] arcs = [.. CreateQuarterArcs(width: 2.5f, 0.06f, Theme.TextColor)];
        var node = new Node("Reticle", size: new(64)).With(shadowArcs).With(arcs);
        return new Reticle { ColoredParts = arcs, BackgroundParts = shadowArcs, OnEnemyColor = Theme.DangerColor }.PlaceOn(node);
    }

    private static IEnumerable<Arc> CreateQuarterArcs(float width, float gap, Color color) =>
        Enumerable.Range(0, 4)
            .Select(i => new Arc { Width = width, StartFraction = i * 0.25f + gap, EndFraction = (i + 1) * 0.25f - gap, Color = color });

    /// <summary>The dark edge around the view through the scope.</summary>
    private static readonly Picture _scopeBorderImage = Gradients.CreateGradient("sniper border", 160, 90, 0x080B12, static (column, row) =>
    {
        const float clearRadius = 0.8f, fadeWidth = 0.55f, maxOpacity = 215;
        // Distance from the centre of the screen. The clear area is an ellipse.
        var (x, y) = ((column + 0.5f) / 80 - 1, (row + 0.5f) / 45 - 1);
        var centreDistance = MathF.Sqrt(x * x * 1.15f + y * y * 0.75f);
        var edgeFraction = Math.Clamp((centreDistance - clearRadius) / fadeWidth, 0, 1);
        return maxOpacity * edgeFraction * edgeFraction * (3 - 2 * edgeFraction);
    });
}
