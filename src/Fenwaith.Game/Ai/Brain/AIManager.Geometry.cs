namespace Fenwaith.Game;

// Two-dimensional intersection tests that treat vehicles as rectangles.
public sealed partial class AIManager
{
    public static Vector2 ToVector2(Vector3 point) => new(point.X, point.Z);

    /// <param name="extent">Metres from the vehicle's centre to its front (X) and to its side (Y).</param>
    public static bool PointInTank(Vector2 point, VehicleController tank, Vector2 extent)
    {
        var offset = point - ToVector2(tank.Node.Position);
        var forward = Vector2.Normalize(ToVector2(tank.Node.Forward));
        var right = new Vector2(forward.Y, -forward.X);
        return MathF.Abs(Vector2.Dot(offset, forward)) <= extent.X && MathF.Abs(Vector2.Dot(offset, right)) <= extent.Y;
    }

    /// <summary>Whether the segment from start to end crosses the one from otherStart to otherEnd.</summary>
    /// <param name="hitDistance">Metres from start to the crossing.</param>
    public static bool LineLineIntersection(Vector2 p1, Vector2 p2, Vector2 s1, Vector2 s2, out float hitDistance)
    {
        var way = Vector2.Normalize(p2 - p1);
        var side = s2 - s1;
        var across = new Vector2(side.Y, -side.X);
        hitDistance = -Vector2.Dot(p1 - s1, across) / Vector2.Dot(way, across);
        // For parallel lines the distance is NaN or infinite.
        if (!(hitDistance >= 0) || hitDistance * hitDistance >= Vector2.DistanceSquared(p1, p2)) return false;
        var along = Vector2.Dot(p1 + way * hitDistance - s1, side);
        return along >= 0 && along < side.LengthSquared();
    }

    /// <summary>Whether a vehicle blocks the segment from start to end, and at which point.</summary>
    public static bool LineTankIntersection(Vector2 p1, Vector2 p2, VehicleController tank, Vector2 extent, out Vector2 hitPoint)
    {
        hitPoint = p1;
        if (PointInTank(p1, tank, extent)) return true;
        var middle = ToVector2(tank.Node.Position);
        var ahead = Vector2.Normalize(ToVector2(tank.Node.Forward));
        var front = ahead * extent.X;
        var right = new Vector2(ahead.Y, -ahead.X) * extent.Y;
        ReadOnlySpan<Vector2> corners =
            [middle + front + right, middle + front - right, middle - front - right, middle - front + right];
        var nearest = float.PositiveInfinity;
        for (var i = 0; i < corners.Length; i++)
        {
            var next = corners[(i + 1) % corners.Length];
            if (LineLineIntersection(p1, p2, corners[i], next, out var distance)) nearest = MathF.Min(nearest, distance);
        }
        if (nearest == float.PositiveInfinity) return false;
        hitPoint = p1 + Vector2.Normalize(p2 - p1) * nearest;
        return true;
    }
}
