namespace Fenwaith.Content;

/// <summary>The gun sights in the centre of the screen, for the normal view and for the view through the scope.</summary>
internal static class GunSightTemplates
{
    private const float SightSize = 64;

    // The arc that shows the reload progress, with the part of the circle that it takes, clockwise from the top
    private const float ReloadSize = 112, ReloadArcStart = 0.07f, ReloadArcEnd = 0.43f;
    // The arc's shadow extends beyond its ends by this fraction of the circle.
    private const float ReloadShadowMargin = 0.004f;

    // The bars for the shots of a burst: pixels of the image for each of them, including the gaps at both ends
    private const int MaxBurstBars = 6, BurstBarSpacing = 16, BurstBarGap = 4;

    private static readonly Color _dotBorderColor = ((Color)0x080C14).Fade(0.6f);

    private static readonly Picture _burstBarsImage =
        Gradients.CreateGradient("shots", MaxBurstBars * BurstBarSpacing, height: 1, Color.White, static (x, _) =>
        {
            var isBar = x % BurstBarSpacing is >= BurstBarGap and < BurstBarSpacing - BurstBarGap;
            return isBar ? 255 : 0;
        });

    [Resource("2DUI/GunSight")]
    public static Node BuildNormalSight() => BuildSight("GunSight", dotSize: 6, distancePosition: new(104, -38, 0));

    /// <summary>The sight of the scope: fine lines that leave the centre free, and the seconds until the next shot.</summary>
    [Resource("2DUI/GunSightSniper")]
    public static Node BuildScopeSight()
    {
        const float innerRadius = 78, length = 190, lineCentre = innerRadius + length / 2;
        var reloadLabel = CreateNumberLabel();
        var sight = BuildSight("GunSightSniper", dotSize: 4, distancePosition: new(56, -172, 0), reloadLabel).WithChildren(
            new Node("Reload", position: new(200, -22, 0), size: new(80, 24)) { reloadLabel },
            BuildLine(new(-lineCentre, 0), new(length, 2)),
            BuildLine(new(lineCentre, 0), new(length, 2)),
            BuildLine(new(0, -lineCentre), new(2, length)));
        for (var markIndex = 1; markIndex <= 3; markIndex++) // marks on the vertical line, which get shorter downwards
            sight.Add(BuildLine(new(0, -innerRadius - markIndex * length / 4), new(26 - markIndex * 5, 2)));
        return sight;
    }

    /// <summary>A dot with an arc that fills while the gun reloads, and bars for the shots that are left in a burst.</summary>
    /// <param name="reloadTimeLabel">Shows the seconds until the next shot.</param>
    private static Node BuildSight(string name, float dotSize, Vector3 distancePosition, Label? reloadTimeLabel = null)
    {
        var dot = new RoundedPanel { Radius = dotSize / 2, Color = Theme.TextColor }.WithBorder(_dotBorderColor, width: 1);
        var dotNode = new Node("Dot", size: new(dotSize)) { dot };
        var reloadArc = new Arc { Width = 3.5f, StartFraction = ReloadArcStart, EndFraction = ReloadArcEnd, Color = Theme.PrimaryColor };
        var reloadShadow = new Arc
        {
            Width = 6,
            StartFraction = ReloadArcStart - ReloadShadowMargin,
            EndFraction = ReloadArcEnd + ReloadShadowMargin,
            Color = Crosshairs.ShadowColor,
        };
        var remainingShots = new Image { Picture = _burstBarsImage, Color = Theme.TextColor };
        var allShots = new Image { Picture = _burstBarsImage, Color = Crosshairs.ShadowColor };
        var sight = new GunSight
        {
            AimNode = dotNode,
            Centre = dot,
            HighlightColor = Theme.DangerColor,
            Reload = new()
            {
                Gauges = [new(reloadArc)],
                LoadingColor = Theme.PrimaryColor,
                ReadyColor = Theme.TextColor.Fade(0.55f),
                TimeLabel = reloadTimeLabel,
            },
            Burst = new() { RemainingShotsGauge = new(remainingShots), AllShotsGauge = new(allShots), GaugeCapacity = MaxBurstBars },
        };
        return new(name, size: new(SightSize))
        {
            sight,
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

    private static Node BuildLine(Vector2 position, Vector2 size) => new("Line", position: new(position, 0), size: size)
    {
        new Node("Edge") { new RoundedPanel { Radius = 0, Color = Crosshairs.ShadowColor } }.Fill(-1),
        new Node("Core") { new RoundedPanel { Radius = 0, Color = Theme.TextColor.Fade(0.8f) } }.Fill(),
    };

    private static Node BuildDistanceLabel(Vector3 position)
    {
        var label = CreateNumberLabel();
        return new("Distance", position: position, size: new(80, 24)) { label, new CrosshairDistance { Label = label } };
    }

    private static Label CreateNumberLabel() =>
        Labels.CreateNumberLabel("", Theme.BodyFontSize, alignment: Alignment.Start, hasOutline: true);
}
