namespace Fenwaith.Content;

/// <summary>The ground of the desert map: dunes, a dry riverbed in the middle, and two hills in each half.</summary>
internal static class DesertLand
{
    private const float LandHeight = 4, EdgeHeight = 7, MaxRiverbedDepth = 2.4f; // metres

    /// <summary>This hill in the southern half overlooks the middle of the map.</summary>
    private static readonly Hill _mound = new(new(332, 128), Height: 7.5f, TopRadius: 20, FootRadius: 52);

    private static readonly Hill _lookout = new(new(104, 200), Height: 6, TopRadius: 12, FootRadius: 37);

    /// <summary>Worn tracks in the southern half, except the main track, which crosses the whole map.</summary>
    public static readonly RoadNetwork Tracks = new(MapSymmetry.HalfTurn,
        // from the camps to the outpost
        new(halfWidth: 6, new Vector2(100, 56), new(116, 76), new(160, 132), new(212, 152), new(262, 150)),
        new(halfWidth: 6, new Vector2(444, 60), new(428, 76), new(380, 118), new(344, 118), new(290, 146)),
        // along the western border, and from there over the hill to the outpost
        new(halfWidth: 6, new Vector2(116, 76), new(74, 96), new(62, 170), new(66, 256)),
        new(halfWidth: 5, new Vector2(62, 178), _lookout.Centre, new(142, 190), new(206, 180)),
        // along the eastern border
        new(halfWidth: 6, new Vector2(428, 76), new(456, 120), new(446, 200), new(446, 256)));

    public static readonly (Vector2 TeamA, Vector2 TeamB) Flags = MapSymmetry.HalfTurn.GetPair(new(74, 256));

    public static float GetHeight(float x, float z)
    {
        var position = new Vector2(x, z);
        var dunes = 2.6f * MapNoise.GetRoughPatches(x, z, width: 74, seed: 3) + 0.5f * MapNoise.GetPatches(x, z, width: 17, seed: 8);
        var duneFactor = 1 - 0.75f * Noise.FadeOut(Vector2.Distance(position, MapDesign.Centre), from: 40, to: 110);
        var riverbedDepth = MaxRiverbedDepth * Noise.FadeOut(GetDistanceToRiverbed(x, z), from: 4, to: 15);
        var relief = dunes * duneFactor - riverbedDepth;
        var counterpart = MapSymmetry.HalfTurn.GetCounterpart(x, z); // the hills are defined for one half only
        var height = LandHeight + relief * GetUnevenness(position) + GetHillRise(position) + GetHillRise(counterpart);
        return MapBorder.AddBorder(height, EdgeHeight, x, z);
    }

    /// <summary>Returns 0 around the flags, where the ground is level, and 1 elsewhere.</summary>
    private static float GetUnevenness(Vector2 position)
    {
        var (flagA, flagB) = Flags;
        return Noise.SmoothStep(14, 40, MathF.Min(Vector2.Distance(flagA, position), Vector2.Distance(flagB, position)));
    }

    private static float GetHillRise(Vector2 position) => _mound.GetRise(position) + _lookout.GetRise(position);

    public static float GetDistanceToRiverbed(float x, float z) =>
        MathF.Abs(z - MapDesign.Centre.Z - MapNoise.GetBend(x - MapDesign.Centre.X, width: 9, length: 34));

    public static float GetDistanceToMainTrack(float x, float z) =>
        MathF.Abs(x - MapDesign.Centre.X - MapNoise.GetBend(z - MapDesign.Centre.Z, width: 16, length: 46));

    public static bool IsOnTrack(float x, float z)
    {
        const float maxMainTrackDistance = 9;
        return GetDistanceToMainTrack(x, z) < maxMainTrackDistance || Tracks.IsOnRoad(x, z);
    }
}
