namespace Fenwaith.Content;

/// <summary>
/// A road along straight pieces, each point with its height. It levels the land that it crosses: so it climbs terraces as a ramp
/// and bridges hollows as a dam.
/// </summary>
internal sealed class Road(float halfWidth, params Vector3[] points)
{
    /// <summary>Metres beside the road in which the land goes back to its own height.</summary>
    public float Bank { get; init; } = 9;

    /// <summary>Metres from the road's middle line, and its height there.</summary>
    public (float Away, float Height) Nearest(float x, float z)
    {
        var nearest = (Away: float.PositiveInfinity, Height: 0f);
        for (var i = 0; i + 1 < points.Length; i++)
        {
            var (from, along) = (new Vector2(points[i].X, points[i].Z), new Vector2(points[i + 1].X - points[i].X, points[i + 1].Z - points[i].Z));
            var share = Math.Clamp(Vector2.Dot(new Vector2(x, z) - from, along) / along.LengthSquared(), 0, 1);
            var away = Vector2.Distance(new(x, z), from + along * share);
            if (away < nearest.Away) nearest = (away, float.Lerp(points[i].Y, points[i + 1].Y, share));
        }
        return nearest;
    }

    /// <summary>The height of the land once the road is built.</summary>
    public float Level(float land, float x, float z)
    {
        var (away, height) = Nearest(x, z);
        return float.Lerp(land, height, Noise.Step(halfWidth + Bank, halfWidth, away));
    }

    /// <summary>1 on the road, 0 beside it: how worn the ground is.</summary>
    public float Worn(float x, float z) => Noise.Step(halfWidth, halfWidth * 0.55f, Nearest(x, z).Away);

    public static bool IsOnAny(Road[] roads, float x, float z) => roads.Any(road => road.Worn(x, z) > 0);
}
