namespace Fenwaith.Content;

/// <summary>
/// A road made of straight segments. If its points have heights, the ground is levelled for it, with ramps and embankments. Otherwise, it
/// is a worn path that follows the ground.
/// </summary>
public sealed class Road
{
    private readonly Vector3[] _points;

    public Road(float halfWidth, params Vector3[] points) => (HalfWidth, _points, LevelsGround) = (halfWidth, points, true);

    public Road(float halfWidth, params Vector2[] points)
    {
        HalfWidth = halfWidth;
        _points = [.. points.Select(static point => new Vector3(point.X, 0, point.Y))];
    }

    public float HalfWidth { get; }
    public bool LevelsGround { get; }

    /// <summary>Width in metres of the slope between the edge of the road and the land beside it.</summary>
    public float Bank { get; init; } = 9;

    /// <summary>Returns the distance in metres to the road's centre line, and the height of the road at the nearest point.</summary>
    public (float Away, float Height) Nearest(Vector2 place)
    {
        var (nearest, height) = (float.PositiveInfinity, 0f);
        for (var i = 0; i + 1 < _points.Length; i++)
        {
            var (from, to) = (_points[i], _points[i + 1]);
            var (along, aside) = (new Vector2(to.X - from.X, to.Z - from.Z), place - new Vector2(from.X, from.Z));
            var share = Math.Clamp(Vector2.Dot(aside, along) / along.LengthSquared(), 0, 1);
            var away = (aside - along * share).LengthSquared();
            if (away < nearest)
                (nearest, height) = (away, float.Lerp(from.Y, to.Y, share));
        }
        return (MathF.Sqrt(nearest), height);
    }

    /// <summary>Returns the height of the land once it has been levelled for the road.</summary>
    public float Level(float land, Vector2 place)
    {
        if (!LevelsGround) return land;
        var (away, height) = Nearest(place);
        return float.Lerp(land, height, Noise.SmoothStep(HalfWidth + Bank, HalfWidth, away));
    }
}
