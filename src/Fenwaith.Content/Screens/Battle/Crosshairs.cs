namespace Fenwaith.Content;

/// <summary>
/// Creates the crosshairs: a dot in the centre of the screen, where the player looks, and a reticle where the gun points at the moment.
/// </summary>
public static class Crosshairs
{
    private const float ReticleSize = 64, ReloadSize = 112, ReloadArcStart = 0.07f, ReloadArcEnd = 0.43f;

    private static readonly Color _dark = ((Color)0x080C14).Fade(0.45f);

    /// <summary>The reticle. Its four arcs widen and narrow with the gun's spread.</summary>
    public static Node Reticle()
    {
        Arc[] shade = [.. Quarters(width: 5, 0.055f, _dark)];
        Arc[] ring = [.. Quarters(width: 2.5f, 0.06f, Theme.Text)];
        var reticle = new Node("Reticle", size: new(ReticleSize, ReticleSize));
        foreach (var arc in shade.Concat(ring)) reticle.Add(arc);
        reticle.Add(new GunSightIndicator { sprite = ring, Backing = shade, targetColor = Theme.Bad });
        return reticle;
    }

    /// <summary>
    /// Marks the enemy that aim assist tracks. Three thin arcs rotate around the enemy. While the player has locked on to the enemy, there
    /// is also a closed ring inside them.
    /// </summary>
    public static Node AimHelpRing()
    {
        Arc[] shade = [.. Thirds(width: 4, _dark)], ring = [.. Thirds(width: 2, Theme.Text)];
        var whole = new Arc { Width = 2 };
        var fade = new Fade();
        var turning = new Node("Ring") { fade };
        foreach (var part in shade.Concat(ring)) turning.Add(part);
        turning.Add(new Node("Lock") { whole }.Fill(6));
        var indicator = new AssistedAimingStaticIndicator
        {
            gunsight = ring,
            Lock = whole,
            Turning = turning,
            Fade = fade,
            DefaultColor = Theme.Bad.Fade(0.85f),
            LockColor = Theme.Bad,
            RotateSpeed = 25,
        };
        return new("HelpRing") { turning, indicator };

        static IEnumerable<Arc> Thirds(float width, Color color) =>
            Enumerable.Range(0, 3).Select(i => new Arc { Width = width, From = i / 3f + 0.05f, To = (i + 1) / 3f - 0.05f, Color = color });
    }

    /// <summary>Two brackets around an enemy that the player's gun can reach, but that aim assist doesn't track.</summary>
    public static Node EnemyBrackets()
    {
        var left = new Icon { Shape = IconSet.MarkLeft };
        var right = new Icon { Shape = IconSet.MarkRight };
        var fade = new Fade();
        var around = new Node("Around")
        {
            fade,
            new Node("Left", size: new(32)) { left }.Pin(0, 0.5f, -23),
            new Node("Right", size: new(32)) { right }.Pin(1, 0.5f, -23),
        };
        var indicator = new AssistedAimingStaticIndicator
        {
            gunsight = [left, right],
            Turning = around,
            Fade = fade,
            DefaultColor = Theme.Text.Fade(0.85f),
            PercentualSize = 80,
        };
        return new("OtherMark") { around, indicator };
    }

    /// <summary>The lead indicator: a small ring at the point where a shell will meet the moving enemy.</summary>
    public static Node LeadMarker()
    {
        var sign = new Icon { Shape = IconSet.Lead };
        var indicator = new AssistedAimingActiveIndicator { gunsight = sign, DefaultColor = Theme.Text, ActiveColor = Theme.Bad };
        return new("Lead") { new Node("Ring") { sign }, indicator };
    }

    [Resource("2DUI/GunSight")]
    public static Node BuildNormalCrosshair()
    {
        var (dot, reload) = (BuildDot(6), Reload());
        return new("GunSight", size: new(ReloadSize, ReloadSize))
        {
            Sight(dot, reload, reloadTime: null, out var burst),
            burst,
            dot.Node,
            reload.Track,
            reload.Node,
            BuildDistanceLabel(new(104, -38, 0)),
        };
    }

    /// <summary>The crosshair of the scope: fine lines that leave the centre free, and the seconds until the next shot.</summary>
    [Resource("2DUI/GunSightSniper")]
    public static Node Sniper()
    {
        const float near = 78, length = 190, middle = near + length / 2;
        var (dot, reload) = (BuildDot(4), Reload());
        var time = Frames.Number("", Theme.Body, side: -1);
        time.HasOutline = true;
        var sight = new Node("GunSightSniper", size: new(ReloadSize, ReloadSize))
        {
            Sight(dot, reload, time, out var burst),
            burst,
            dot.Node,
            reload.Track,
            reload.Node,
            BuildDistanceLabel(new(56, -172, 0)),
            new Node("Reload", at: new(200, -22, 0), size: new(80, 24)) { time },
            Line(new(-middle, 0), new(length, 2)),
            Line(new(middle, 0), new(length, 2)),
            Line(new(0, -middle), new(2, length)),
        };
        for (var mark = 1; mark <= 3; mark++)
            sight.Add(Line(new(0, -near - mark * length / 4), new(26 - mark * 5, 2)));
        return sight;
    }

    private static readonly VectorIcon _strokes =
        new([.. Strokes(width: 3.3f, light: -0.85f), .. Strokes(width: 1.7f, light: 0)]);

    private static IEnumerable<IconPart> Strokes(float width, float light) => Enumerable.Range(0, 4).Select(i =>
    {
        var way = new Vector2(i % 2 * 2 - 1, i / 2 * 2 - 1);
        return new IconPart([new Vector2(12) + way * 5.5f, new Vector2(12) + way * 10], width, IsClosed: false, light);
    });

    /// <summary>
    /// The hit marker: four short lines that close in on the crosshair. If the target was destroyed, a skull appears below the crosshair.
    /// </summary>
    public static Node HitMarker()
    {
        var strokes = new Icon { Shape = _strokes, Color = Color.Clear };
        var skull = new Icon { Shape = IconSet.Skull, Color = Color.Clear };
        var mark = new Node("Strokes", size: new(54, 54)) { strokes };
        var speaker = new Speaker { PitchVariation = 0.04f };
        var motions = new Animator
        {
            { Game.HitMarker.Hit, Strike(0.32f, Theme.Text, from: 1.3f, to: 1) },
            { Game.HitMarker.Ricochet, Strike(0.32f, Theme.Soft.Fade(0.6f), from: 0.7f, to: 0.7f) },
            { Game.HitMarker.Kill, Strike(1.3f, Theme.Bad, from: 1.9f, to: 1.25f) },
        };
        return new("HitMark", size: new(54, 54))
        {
            motions,
            mark,
            new Node("Skull", at: new(0, -92, 0), size: new(38, 38)) { skull },
            speaker,
            new HitMarker
            {
                Motions = motions,
                Speaker = speaker,
                HitSound = Library.Find<Sound>("SOUNDS/HitMark"),
                RicochetSound = Library.Find<Sound>("SOUNDS/GlanceMark"),
                KillSound = Library.Find<Sound>("SOUNDS/KillMark"),
                DamagedSound = Library.Find<Sound>("SOUNDS/StruckMark"),
            },
        };

        Animation Strike(float seconds, Color color, float from, float to) => new(seconds, (_, at) =>
        {
            var (closed, left) = (MathF.Min(at * seconds / 0.1f, 1), 1 - at * at);
            mark.LocalScale = new(float.Lerp(from, to, closed));
            strokes.Color = color.Fade(left);
            skull.Color = color == Theme.Bad ? Theme.Text.Fade(left) : Color.Clear;
        });
    }

    /// <summary>The dark edge around the view through the scope.</summary>
    public static Node SniperBorder() => Frames.Stretched("SniperBorder", new Image { Picture = _border }, on: false);

    private static readonly Picture _border = Gradients.Make("sniper border", 160, 90, 0x080B12, static (column, row) =>
    {
        var (x, y) = ((column + 0.5f) / 80 - 1, (row + 0.5f) / 45 - 1);
        var edge = Math.Clamp((MathF.Sqrt(x * x * 1.15f + y * y * 0.75f) - 0.8f) / 0.55f, 0, 1);
        return 215 * edge * edge * (3 - 2 * edge);
    });

    /// <param name="burst">The bars below the crosshair, one for each shot that is left in a burst.</param>
    private static GunSightuUI Sight(
        (Node Node, RoundBox Plate) dot, (Node Node, Node Track, Arc Arc) reload, Label? reloadTime, out Node burst)
    {
        var left = new Image { Picture = _burstBars, Color = Theme.Text };
        var whole = new Image { Picture = _burstBars, Color = _dark };
        burst = new("Burst", at: new(0, -76, 0), size: new(96, 12))
        {
            Frames.Stretched("Empty", whole, on: false),
            Frames.Stretched("Full", left, on: false),
        };
        return new()
        {
            GunSight = dot.Node,
            CenterGunsight = dot.Plate,
            CenterGunsightActiveColor = Theme.Bad,
            reloadTime = reloadTime,
            reloadTimeIndicator = [new(reload.Arc)],
            colorEmpty = Theme.Action,
            colorFull = Theme.Text.Fade(0.55f),
            BurstFull = new(left),
            BurstEmpty = new(whole),
        };
    }

    /// <summary>An image with six bars, one for each shot of a burst.</summary>
    private static readonly Picture _burstBars =
        Gradients.Make("shots", 96, 1, Color.White, static (x, _) => x % 16 is >= 4 and < 12 ? 255 : 0);

    private static IEnumerable<Arc> Quarters(float width, float from, Color color) =>
        Enumerable.Range(0, 4).Select(i => new Arc { Width = width, From = i * 0.25f + from, To = (i + 1) * 0.25f - from, Color = color });

    private static (Node Node, RoundBox Plate) BuildDot(float size)
    {
        var rim = ((Color)0x080C14).Fade(0.6f);
        var plate = new RoundBox
        {
            Radius = size / 2,
            Color = Theme.Text,
            BorderColor = rim,
            LineBottom = rim,
        };
        return (new("Dot", size: new(size, size)) { plate }, plate);
    }

    private static (Node Node, Node Track, Arc Arc) Reload()
    {
        var arc = new Arc { Width = 3.5f, From = ReloadArcStart, To = ReloadArcEnd, Color = Theme.Action };
        var shade = new Arc { Width = 6, From = ReloadArcStart - 0.004f, To = ReloadArcEnd + 0.004f, Color = _dark };
        var node = new Node("Reload", size: new(ReloadSize, ReloadSize)) { arc };
        var track = new Node("Track", size: new(ReloadSize + 2, ReloadSize + 2)) { shade };
        return (node, track, arc);
    }

    private static Node Line(Vector2 at, Vector2 size) => new("Line", at: new(at, 0), size: size)
    {
        new Node("Edge") { new RoundBox { Radius = 0, Color = _dark } }.Fill(-1),
        new Node("Core") { new RoundBox { Radius = 0, Color = Theme.Text.Fade(0.8f) } }.Fill(),
    };

    private static Node BuildDistanceLabel(Vector3 at)
    {
        var label = Frames.Number("", Theme.Body, side: -1);
        label.HasOutline = true;
        return new("Distance", at: at, size: new(80, 24)) { label, new CrosshairDistance { Label = label } };
    }

    /// <summary>Shows the distance, in metres, to the point that the player looks at.</summary>
    private sealed class CrosshairDistance : Component
    {
        private const float MaxShownMetres = 999;

        private int _shown = -1;

        public required Label Label { get; init; }

        public override void Frame()
        {
            if (GameManager.Instance?.GetMyTankController() is not { } own) return;
            var metres = Vector3.Distance(own.GetGunSightTarget(), own.Node.Position);
            var now = metres > MaxShownMetres ? 0 : (int)metres;
            if (now == _shown) return;
            _shown = now;
            Label.Text = now == 0 ? "" : Words.Metres.With(now);
        }
    }
}
