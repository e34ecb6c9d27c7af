namespace Fenwaith.Content;

/// <summary>A road of straight segments. The ground is levelled for it if its points have heights.</summary>
public sealed class Road
{
    private readonly Vector3[] _points;

    public Road(float halfWidth, params Vector3[] points) => (HalfWidth, _points, LevelsGround) = (halfWidth, points, true);

    public Road(float halfWidth, params Vector2[] points)
    {
        HalfWidth = halfWidth;
        _points = [.. points.Select(static point => new Vector3(point.X, 0, point.Z))];
    }

    public float HalfWidth { get; }
    public bool LevelsGround { get; }

    /// <summary>Width in metres of the slope between the edge of the road and the land beside it.</summary>
    public float BankWidth { get; init; } = 9;

    public (float Distance, float Height) FindNearestPoint(Vector2 position)
    {
        var (minDistanceSquared, height) = (float.PositiveInfinity, 0f);
        for (var i = 0; i + 1 < _points.Length; i++)
        {
            var (start, end) = (_points[i], _points[i + 1]);
            var (segment, offset) = (new Vector2(end.X - start.X, end.Z - start.Z), position - new Vector2(start.X, start.Z));
            var progress = Math.Clamp(Vector2.Dot(offset, segment) / segment.LengthSquared(), 0, 1);
            var distanceSquared = (offset - segment * progress).LengthSquared();
            if (distanceSquared < minDistanceSquared)
                (minDistanceSquared, height) = (distanceSquared, float.Lerp(start.Y, end.Y, progress));
        }
        return (MathF.Sqrt(minDistanceSquared), height);
    }

    /// <summary>Returns the height of the land once it has been levelled for the road.</summary>
    public float GetLevelledHeight(float landHeight, Vector2 position)
    {
        if (!LevelsGround) return landHeight;
        var (distance, height) = FindNearestPoint(position);
        return float.Lerp(landHeight, height, Noise.FadeOut(distance, from: HalfWidth, to: HalfWidth + BankWidth));
    }
}
