namespace Fenwaith.Content;

/// <summary>
/// A way along straight pieces. With heights it was built: it levels the land that it crosses, so it climbs terraces as a ramp and
/// bridges hollows as a dam. Without them feet and wheels have worn it.
/// </summary>
public sealed class Road
{
    private readonly Vector3[] _points;

    public Road(float halfWidth, params Vector3[] points) => (HalfWidth, _points, IsBuilt) = (halfWidth, points, true);

    public Road(float halfWidth, params Vector2[] points)
    {
        HalfWidth = halfWidth;
        _points = [.. points.Select(static point => new Vector3(point.X, 0, point.Y))];
    }

    public float HalfWidth { get; }
    public bool IsBuilt { get; }

    /// <summary>Metres beside the road in which the land goes back to its own height.</summary>
    public float Bank { get; init; } = 9;

    /// <summary>Metres from the road's middle line, and its height there.</summary>
    public (float Away, float Height) Nearest(Vector2 place)
    {
        var (nearest, height) = (float.PositiveInfinity, 0f);
        for (var i = 0; i + 1 < _points.Length; i++)
        {
            var (from, to) = (_points[i], _points[i + 1]);
            var (along, aside) = (new Vector2(to.X - from.X, to.Z - from.Z), place - new Vector2(from.X, from.Z));
            var share = Math.Clamp(Vector2.Dot(aside, along) / along.LengthSquared(), 0, 1);
            var away = (aside - along * share).LengthSquared();
            if (away < nearest) (nearest, height) = (away, float.Lerp(from.Y, to.Y, share));
        }
        return (MathF.Sqrt(nearest), height);
    }

    /// <summary>The height of the land once the road is there.</summary>
    public float Level(float land, Vector2 place)
    {
        if (!IsBuilt) return land;
        var (away, height) = Nearest(place);
        return float.Lerp(land, height, Noise.Step(HalfWidth + Bank, HalfWidth, away));
    }
}
