namespace Fenwaith.Content;

/// <summary>Tracks and footprints of vehicles, in the colour of the ground's dust.</summary>
internal static class MarkTemplates
{
    /// <summary>
    /// Number of vehicles whose tracks are drawn, besides the one that the camera follows. There are fewer vehicles in a battle, but tracks
    /// outlast their vehicle.
    /// </summary>
    private const int Vehicles = 16;
    private const int PrintPixels = 32;

    /// <summary>Lifetime in seconds of marks that stay until newer ones replace them. It is longer than any battle.</summary>
    private const float WholeBattleSeconds = 100_000;

    private static readonly Color _pressed = ((Color)0x808080).Fade(0.34f);
    private static readonly ImmutableArray<Lazy<Picture>> _prints =
        [.. Enum.GetValues<FootPrintEnum>().Select(static foot => new Lazy<Picture>(() => DrawPrint(foot)))];

    public static Node Tracks()
    {
        var trails = Enumerable.Range(0, Vehicles)
            .Select(static _ => new GroundMarks { MaxMarks = 60, LifetimeSeconds = 20, ViewDistance = 90, Tint = _pressed })
            .ToImmutableArray();
        var longest = new GroundMarks
        {
            MaxMarks = 412, // enough for two tracks of 165 metres
            LifetimeSeconds = WholeBattleSeconds,
            ViewDistance = 90,
            Tint = _pressed,
        };
        var tracks = new Node("TrackTrailRenderer") { new TrackTrailRenderer { LongTrail = longest, Trails = trails } };
        foreach (var trail in trails.Add(longest)) tracks.Add(new Node("Trail") { trail });
        return tracks;
    }

    public static Node Footprints()
    {
        ImmutableArray<GroundMarks> trails = [.. _prints.Select(static print => new GroundMarks
        {
            MaxMarks = 256,
            LifetimeSeconds = WholeBattleSeconds,
            ViewDistance = 60,
            Tint = _pressed.Fade(1.5f),
            Picture = print.Value,
        })];
        var prints = new Node("FootPrintManager") { new FootPrintManager { FootTrails = trails } };
        foreach (var trail in trails) prints.Add(new Node("FootTrail") { trail });
        return prints;
    }

    /// <summary>Draws a footprint with soft edges: a heel with toes in front and a spur behind, or a ribbed sole.</summary>
    private static Picture DrawPrint(FootPrintEnum foot)
    {
        // Centre and half size of each part of the footprint. X is the distance from the centre line to either side, and y runs from the
        // toes to the heel.
        (Vector2 Middle, Vector2 Half)[] parts = foot switch
        {
            FootPrintEnum.ThreeFingers =>
            [
                (new(0.25f, 0.23f), new(0.17f, 0.2f)),
                (new(0, 0.52f), new(0.42f, 0.16f)),
                (new(0, 0.8f), new(0.2f, 0.16f)),
            ],
            FootPrintEnum.FourFingers =>
            [
                (new(0, 0.23f), new(0.12f, 0.2f)),
                (new(0.33f, 0.23f), new(0.12f, 0.2f)),
                (new(0, 0.52f), new(0.42f, 0.16f)),
                (new(0, 0.8f), new(0.2f, 0.16f)),
            ],
            _ =>
            [
                (new(0, 0.14f), new(0.44f, 0.1f)),
                (new(0, 0.38f), new(0.46f, 0.1f)),
                (new(0, 0.62f), new(0.46f, 0.1f)),
                (new(0, 0.86f), new(0.44f, 0.1f)),
            ],
        };
        var bytes = new byte[4 * PrintPixels * PrintPixels];
        for (var i = 0; i < PrintPixels * PrintPixels; i++)
        {
            var (column, row) = (i % PrintPixels + 0.5f, i / PrintPixels + 0.5f);
            var at = new Vector2(MathF.Abs(column / PrintPixels - 0.5f), row / PrintPixels);
            var inside = parts.Max(part => Room(part.Half - Vector2.Abs(at - part.Middle)));
            bytes.AsSpan(4 * i, 3).Fill(255);
            bytes[4 * i + 3] = (byte)(255 * Math.Clamp(0.5f + inside * PrintPixels / 2, 0, 1));
        }
        return new($"footprint {foot}", PrintPixels, PrintPixels, bytes);

        static float Room(Vector2 left) => MathF.Min(left.X, left.Y);
    }
}
