namespace Fenwaith.Content;

/// <summary>Tracks and footprints of vehicles, in the colour of the ground's dust.</summary>
internal static class GroundMarkTemplates
{
    /// <summary>
    /// Number of vehicles that can have tracks on the ground, besides the one that the camera follows. It is higher than the number of
    /// vehicles in a battle, because tracks remain after a vehicle has disappeared.
    /// </summary>
    private const int VehicleCount = 16;
    private const int FootprintPixels = 32;

    /// <summary>Lifetime in seconds of marks that stay until newer ones replace them. It is longer than any battle.</summary>
    private const float WholeBattleSeconds = 100_000;

    private static readonly Color _markColor = ((Color)0x808080).Fade(0.34f);
    private static readonly ImmutableArray<Lazy<Picture>> _footprintImages =
        [.. Enum.GetValues<FootPrintEnum>().Select(static kind => new Lazy<Picture>(() => DrawFootprint(kind)))];

    public static Node BuildTracks()
    {
        var trails = Enumerable.Range(0, VehicleCount)
            .Select(static _ => new GroundMarks { MaxMarks = 60, LifetimeSeconds = 20, ViewDistance = 90, Tint = _markColor })
            .ToImmutableArray();
        var ownTrail = new GroundMarks
        {
            MaxMarks = 412, // enough for two tracks of 165 metres each
            LifetimeSeconds = WholeBattleSeconds,
            ViewDistance = 90,
            Tint = _markColor,
        };
        var tracksNode = new Node("TrackTrailRenderer") { new TrackTrailRenderer { LongTrail = ownTrail, Trails = trails } };
        foreach (var trail in trails.Add(ownTrail)) tracksNode.Add(new Node("Trail") { trail });
        return tracksNode;
    }

    public static Node BuildFootprints()
    {
        ImmutableArray<GroundMarks> trails = [.. _footprintImages.Select(static image => new GroundMarks
        {
            MaxMarks = 256,
            LifetimeSeconds = WholeBattleSeconds,
            ViewDistance = 60,
            Tint = _markColor.Fade(1.5f),
            Picture = image.Value,
        })];
        var footprintsNode = new Node("FootPrintManager") { new FootPrintManager { Footprints = trails } };
        foreach (var trail in trails) footprintsNode.Add(new Node("FootTrail") { trail });
        return footprintsNode;
    }

    /// <summary>Draws a footprint with soft edges: a heel with toes in front and a spur behind, or a ribbed sole.</summary>
    private static Picture DrawFootprint(FootPrintEnum kind)
    {
        // Centre and half size of each part of the footprint. The footprint is symmetrical, so x is the distance from its centre line. Y
        // runs from the toes to the heel.
        (Vector2 Centre, Vector2 HalfSize)[] parts = kind switch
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
        var bytes = new byte[4 * FootprintPixels * FootprintPixels];
        for (var i = 0; i < FootprintPixels * FootprintPixels; i++)
        {
            var (column, row) = (i % FootprintPixels + 0.5f, i / FootprintPixels + 0.5f);
            var position = new Vector2(MathF.Abs(column / FootprintPixels - 0.5f), row / FootprintPixels);
            var edgeDistance = parts.Max(part => GetSmallerSide(part.HalfSize - Vector2.Abs(position - part.Centre)));
            bytes.AsSpan(4 * i, 3).Fill(255);
            bytes[4 * i + 3] = (byte)(255 * Math.Clamp(0.5f + edgeDistance * FootprintPixels / 2, 0, 1));
        }
        return new($"footprint {kind}", FootprintPixels, FootprintPixels, bytes);

        static float GetSmallerSide(Vector2 size) => MathF.Min(size.X, size.Y);
    }
}
