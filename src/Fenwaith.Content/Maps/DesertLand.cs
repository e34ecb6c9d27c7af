namespace Fenwaith.Content;

/// <summary>The ground of the desert map: dunes, a dry riverbed in the middle, and two hills in each half.</summary>
internal static class DesertLand
{
    private const float LandHeight = 4, EdgeHeight = 7, RiverbedDepth = 2.4f; // metres

    /// <summary>This hill in the southern half overlooks the middle of the map.</summary>
    private static readonly Hill _mound = new(new(332, 128), Height: 7.5f, TopRadius: 20, FootRadius: 52);

    /// <summary>This hill beside the western route overlooks the outpost.</summary>
    private static readonly Hill _lookout = new(new(104, 200), Height: 6, TopRadius: 12, FootRadius: 37);

    /// <summary>Worn tracks in the southern half, from the camps to the outpost and along the border.</summary>
    public static readonly RoadNetwork Tracks = new(MapSymmetry.HalfTurn,
        new(halfWidth: 6, new Vector2(100, 56), new(116, 76), new(160, 132), new(212, 152), new(262, 150)),
        new(halfWidth: 6, new Vector2(444, 60), new(428, 76), new(380, 118), new(344, 118), new(290, 146)),
        new(halfWidth: 6, new Vector2(116, 76), new(74, 96), new(62, 170), new(66, 256)),
        new(halfWidth: 5, new Vector2(62, 178), _lookout.Centre, new(142, 190), new(206, 180)),
        new(halfWidth: 6, new Vector2(428, 76), new(456, 120), new(446, 200), new(446, 256)));

    /// <summary>Positions of the flags, on level ground.</summary>
    public static readonly (Vector2 TeamA, Vector2 TeamB) Flags = MapSymmetry.HalfTurn.GetPair(new(74, 256));

    public static float GetHeight(float x, float z)
    {
        var position = new Vector2(x, z);
        var dunes = 2.6f * MapNoise.GetRoughPatches(x, z, width: 74, seed: 3) + 0.5f * MapNoise.GetPatches(x, z, width: 17, seed: 8);
        var duneFactor = 1 - 0.75f * Noise.FadeOut(Vector2.Distance(position, MapDesign.Centre), from: 40, to: 110);
        var riverbedDepth = RiverbedDepth * Noise.FadeOut(GetDistanceToRiverbed(x, z), from: 4, to: 15);
        var counterpart = MapSymmetry.HalfTurn.GetCounterpart(x, z); // the hills are defined for one half only
        var height = LandHeight + (dunes * duneFactor - riverbedDepth) * GetUnevenness(position)
            + GetHillRise(position) + GetHillRise(counterpart);
        return MapBorder.AddBorder(height, EdgeHeight, x, z);
    }

    /// <summary>Returns 0 around the flags, where the ground is level, and 1 elsewhere.</summary>
    private static float GetUnevenness(Vector2 position)
    {
        var (flagA, flagB) = Flags;
        return Noise.SmoothStep(14, 40, MathF.Min(Vector2.Distance(flagA, position), Vector2.Distance(flagB, position)));
    }

    private static float GetHillRise(Vector2 position) => _mound.GetRise(position) + _lookout.GetRise(position);

    /// <summary>Returns the distance in metres from the dry river that crosses the map from west to east.</summary>
    private static float GetDistanceToRiverbed(float x, float z) =>
        MathF.Abs(z - MapDesign.Centre.Z - MapNoise.GetBend(x - MapDesign.Centre.X, width: 9, length: 34));

    /// <summary>Returns the distance in metres from the winding track that crosses the map from south to north.</summary>
    private static float GetDistanceToMainTrack(float x, float z) =>
        MathF.Abs(x - MapDesign.Centre.X - MapNoise.GetBend(z - MapDesign.Centre.Z, width: 16, length: 46));

    /// <summary>Whether a position is on one of the tracks, or close to the main one.</summary>
    public static bool IsOnTrack(float x, float z)
    {
        const float maxMainTrackDistance = 9;
        return GetDistanceToMainTrack(x, z) < maxMainTrackDistance || Tracks.IsOnRoad(x, z);
    }

    public static Color GetColor(Vector3 position, Vector3 normal)
    {
        var (x, z) = (position.X, position.Z);
        var trackWear = MathF.Max(Noise.FadeOut(GetDistanceToMainTrack(x, z), from: 2.5f, to: 6), Tracks.GetWear(x, z));
        var riverbedMask = Noise.FadeOut(GetDistanceToRiverbed(x, z), from: 4, to: 9);
        var steepness = Noise.FadeOut(normal.Y, from: 0.8f, to: 0.92f);
        return GetSandColor(x, z)
            .Mix(DesertColors.Track, 0.6f * trackWear)
            .Mix(DesertColors.PaleSand, 0.55f * riverbedMask)
            .Mix(DesertColors.Rock[0], steepness)
            .Shade(0.97f + 0.06f * Noise.GetValue((int)x, (int)z, 2));
    }

    /// <summary>Returns the colour of the sand, which has pale and dark patches.</summary>
    private static Color GetSandColor(float x, float z)
    {
        var patchNoise = MapNoise.GetRoughPatches(x, z, width: 38, seed: 21, octaves: 2);
        return patchNoise > 0.25f
            ? DesertColors.Sand.Mix(DesertColors.PaleSand, Noise.SmoothStep(0.25f, 0.6f, patchNoise))
            : DesertColors.Sand.Mix(DesertColors.DarkSand, 0.55f * Noise.FadeOut(patchNoise, from: -0.6f, to: 0.1f));
    }
}
