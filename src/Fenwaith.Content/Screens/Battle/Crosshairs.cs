namespace Fenwaith.Content;

/// <summary>
/// Creates the crosshairs: a dot in the centre of the screen, where the player looks, and a reticle where the gun points at the moment.
/// </summary>
public static class Crosshairs
{
    private const float ReticleSize = 64, ReloadSize = 112, ReloadArcStart = 0.07f, ReloadArcEnd = 0.43f;

    internal static readonly Color ShadowColor = ((Color)0x080C14).Fade(0.45f);
    private static readonly Color _dotBorderColor = ((Color)0x080C14).Fade(0.6f);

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
    private static GunSightIndicator CreateReticle()
    {
        Arc[] shadowArcs = [.. CreateQuarterArcs(width: 5, 0.055f, ShadowColor)];
        Arc[] arcs = [.. CreateQuarterArcs(width: 2.5f, 0.06f, Theme.TextColor)];
        var node = new Node("Reticle", size: new(ReticleSize)).With(shadowArcs).With(arcs);
        return new GunSightIndicator { sprite = arcs, BackgroundParts = shadowArcs, targetColor = Theme.DangerColor }.PlaceOn(node);
    }

    [Resource("2DUI/GunSight")]
    public static Node BuildNormalCrosshair() => BuildCrosshair("GunSight", dotSize: 6, distancePosition: new(104, -38, 0));

    /// <summary>The crosshair of the scope: fine lines that leave the centre free, and the seconds until the next shot.</summary>
    [Resource("2DUI/GunSightSniper")]
    public static Node BuildScopeCrosshair()
    {
        const float innerRadius = 78, length = 190, lineCentre = innerRadius + length / 2;
        var reloadLabel = Labels.CreateNumberLabel("", Theme.BodyFontSize, alignment: Alignment.Start);
        reloadLabel.HasOutline = true;
        var crosshair = BuildCrosshair("GunSightSniper", dotSize: 4, distancePosition: new(56, -172, 0), reloadLabel).WithChildren(
            new Node("Reload", position: new(200, -22, 0), size: new(80, 24)) { reloadLabel },
            BuildLine(new(-lineCentre, 0), new(length, 2)),
            BuildLine(new(lineCentre, 0), new(length, 2)),
            BuildLine(new(0, -lineCentre), new(2, length)));
        for (var lineIndex = 1; lineIndex <= 3; lineIndex++)
            crosshair.Add(BuildLine(new(0, -innerRadius - lineIndex * length / 4), new(26 - lineIndex * 5, 2)));
        return crosshair;
    }

    /// <summary>A dot with an arc that fills while the gun reloads, and bars for the shots that are left in a burst.</summary>
    private static Node BuildCrosshair(string name, float dotSize, Vector3 distancePosition, Label? reloadTimeLabel = null)
    {
        var dot = new RoundedPanel
        {
            Radius = dotSize / 2,
            Color = Theme.TextColor,
            BorderColor = _dotBorderColor,
            BorderBottomColor = _dotBorderColor,
        };
        var dotNode = new Node("Dot", size: new(dotSize)) { dot };
        var reloadArc = new Arc { Width = 3.5f, StartFraction = ReloadArcStart, EndFraction = ReloadArcEnd, Color = Theme.PrimaryColor };
        var reloadShadow = new Arc
        {
            Width = 6, StartFraction = ReloadArcStart - 0.004f, EndFraction = ReloadArcEnd + 0.004f, Color = ShadowColor,
        };
        var remainingShots = new Image { Picture = _burstBarsImage, Color = Theme.TextColor };
        var allShots = new Image { Picture = _burstBarsImage, Color = ShadowColor };
        return new(name, size: new(ReloadSize))
        {
            new GunSightuUI
            {
                GunSight = dotNode,
                CenterGunsight = dot,
                CenterGunsightActiveColor = Theme.DangerColor,
                reloadTime = reloadTimeLabel,
                reloadTimeIndicator = [new(reloadArc)],
                colorEmpty = Theme.PrimaryColor,
                colorFull = Theme.TextColor.Fade(0.55f),
                BurstFull = new(remainingShots),
                BurstEmpty = new(allShots),
            },
            new Node("Burst", position: new(0, -76, 0), size: new(96, 12))
            {
                Layout.CreateStretchedNode("Empty", allShots, isOn: false),
                Layout.CreateStretchedNode("Full", remainingShots, isOn: false),
            },
            dotNode,
            new Node("Track", size: new(ReloadSize + 2)) { reloadShadow },
            new Node("Reload", size: new(ReloadSize)) { reloadArc },
            BuildDistanceLabel(distancePosition),
        };
    }

    /// <summary>The dark edge around the view through the scope.</summary>
    private static readonly Picture _scopeBorderImage = Gradients.CreateGradient("sniper border", 160, 90, 0x080B12, static (column, row) =>
    {
        var (x, y) = ((column + 0.5f) / 80 - 1, (row + 0.5f) / 45 - 1);
        var edgeDistance = Math.Clamp((MathF.Sqrt(x * x * 1.15f + y * y * 0.75f) - 0.8f) / 0.55f, 0, 1);
        return 215 * edgeDistance * edgeDistance * (3 - 2 * edgeDistance);
    });

    /// <summary>An image with six bars, one for each shot of a burst.</summary>
    private static readonly Picture _burstBarsImage =
        Gradients.CreateGradient("shots", 96, 1, Color.White, static (x, _) => x % 16 is >= 4 and < 12 ? 255 : 0);

    private static IEnumerable<Arc> CreateQuarterArcs(float width, float gap, Color color) =>
        Enumerable.Range(0, 4)
            .Select(i => new Arc { Width = width, StartFraction = i * 0.25f + gap, EndFraction = (i + 1) * 0.25f - gap, Color = color });

    private static Node BuildLine(Vector2 position, Vector2 size) => new("Line", position: new(position, 0), size: size)
    {
        new Node("Edge") { new RoundedPanel { Radius = 0, Color = ShadowColor } }.Fill(-1),
        new Node("Core") { new RoundedPanel { Radius = 0, Color = Theme.TextColor.Fade(0.8f) } }.Fill(),
    };

    private static Node BuildDistanceLabel(Vector3 position)
    {
        var label = Labels.CreateNumberLabel("", Theme.BodyFontSize, alignment: Alignment.Start);
        label.HasOutline = true;
        return new("Distance", position: position, size: new(80, 24)) { label, new CrosshairDistance { Label = label } };
    }

    /// <summary>Shows the distance, in metres, to the point that the player looks at.</summary>
    private sealed class CrosshairDistance : Component
    {
        private const float MaxShownMetres = 999;

        private int _shownMetres = -1;

        public required Label Label { get; init; }

        public override void OnFrame()
        {
            if (GameManager.Instance?.Vehicles.Own is not { } ownVehicle) return;
            var distance = Vector3.Distance(ownVehicle.PlayerAim.AimPoint, ownVehicle.Node.Position);
            var shownMetres = distance > MaxShownMetres ? 0 : (int)distance;
            if (shownMetres == _shownMetres) return;
            _shownMetres = shownMetres;
            Label.Text = shownMetres == 0 ? "" : UiText.Metres.Format(shownMetres);
        }
    }
}
