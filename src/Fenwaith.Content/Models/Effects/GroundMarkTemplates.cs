namespace Fenwaith.Content;

/// <summary>Tracks and footprints of vehicles, in the colour of the ground's dust.</summary>
internal static class GroundMarkTemplates
{
    // The number of other vehicles with tracks. It is higher than in a battle, because some have disappeared.
    private const int VehicleCount = 16;
    // For marks that stay until newer ones replace them; longer than any battle.
    private const float WholeBattleSeconds = 100_000;

    private static readonly Color _markColor = ((Color)0x808080).Fade(0.34f);
    private static readonly ImmutableArray<Lazy<Picture>> _footprintImages =
        [.. Enum.GetValues<FootPrintEnum>().Select(static kind => new Lazy<Picture>(() => FootprintImages.Draw(kind)))];

    public static Node BuildTracks()
    {
        var trails = Enumerable.Range(0, VehicleCount)
            .Select(static _ => new GroundMarks { MaxMarks = 60, LifetimeSeconds = 20, ViewDistance = 90, Tint = _markColor })
            .ToImmutableArray();
        const int maxMarks = 412; // enough for two tracks of 165 metres each
        var ownTrail = new GroundMarks { MaxMarks = maxMarks, LifetimeSeconds = WholeBattleSeconds, ViewDistance = 90, Tint = _markColor };
        var tracksNode = new Node("TrackTrailRenderer") { new TrackTrailRenderer { LongTrail = ownTrail, Trails = trails } };
        foreach (var trail in trails.Add(ownTrail)) tracksNode.Add(new Node("Trail") { trail });
        return tracksNode;
    }

    public static Node BuildFootprints()
    {
        ImmutableArray<GroundMarks> trails = [.. _footprintImages.Select(static image => new GroundMarks
        {
            MaxMarks = 256, LifetimeSeconds = WholeBattleSeconds, ViewDistance = 60,
            Tint = _markColor.Fade(1.5f), Picture = image.Value,
        })];
        var footprintsNode = new Node("FootPrintManager") { new FootPrintManager { Footprints = trails } };
        foreach (var trail in trails) footprintsNode.Add(new Node("FootTrail") { trail });
        return footprintsNode;
    }
}
