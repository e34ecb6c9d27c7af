namespace Fenwaith.Content;

/// <summary>The land at the border of a map, which rises and is too steep for vehicles.</summary>
internal static class MapBorder
{
    /// <summary>Returns the coordinate in the western or southern half, and its mirror image in the other half.</summary>
    public static float ToFirstHalf(float coordinate) => MathF.Min(coordinate, Ground.Size - coordinate);

    /// <summary>Returns the distance in metres from the centre of the map, measured towards the nearest border.</summary>
    public static float GetDistanceFromCentre(float x, float z) =>
        MathF.Max(MathF.Abs(x - MapDesign.Centre.X), MathF.Abs(z - MapDesign.Centre.Z));

    /// <summary>Returns points for a ring of cliffs or mountains around the map, at equal distances from each other.</summary>
    /// <param name="distance">Metres from the centre of the map to each side.</param>
    public static IEnumerable<(float X, float Z, int Index)> GetPointsAround(int countPerSide, float distance)
    {
        for (var i = 0; i < 4 * countPerSide; i++)
        {
            var offset = distance * (i % countPerSide * 2f / countPerSide - 1);
            var (x, z) = (i / countPerSide) switch
            {
                0 => (offset, -distance),
                1 => (distance, offset),
                2 => (-offset, distance),
                _ => (-distance, -offset),
            };
            yield return (MapDesign.Centre.X + x, MapDesign.Centre.Z + z, i);
        }
    }

    /// <summary>Returns the final height of the land, which levels out and rises towards the edge of the map.</summary>
    /// <param name="edgeHeight">Height of the level land at the edge, without the rise.</param>
    public static float AddBorder(float height, float edgeHeight, float x, float z)
    {
        const float levelStart = 190, levelEnd = 250; // metres from the centre
        var edgeMask = Noise.SmoothStep(levelStart, levelEnd, GetDistanceFromCentre(x, z));
        return float.Lerp(height, edgeHeight, edgeMask) + GetRise(x, z);
    }

    public static float GetRise(float x, float z)
    {
        const float startDistance = 238, maxRise = 14, unevenness = 2;
        var progress = Math.Clamp((GetDistanceFromCentre(x, z) - startDistance) / (Ground.Size / 2 - startDistance), 0, 1);
        return (maxRise + unevenness * MapNoise.GetPatches(x, z, width: 30, seed: 12)) * MathF.Pow(progress, 1.6f);
    }
}
