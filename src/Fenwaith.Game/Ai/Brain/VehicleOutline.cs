namespace Fenwaith.Game;

/// <summary>Two-dimensional intersection tests that treat vehicles as rectangles.</summary>
internal static class VehicleOutline
{
    /// <param name="extent">Half the vehicle's length (X) and half its width (Y), in metres.</param>
    public static bool Contains(Vector2 point, VehicleController vehicle, Vector2 extent)
    {
        var offset = point - Horizontal.Get(vehicle.Node.Position);
        var forward = Vector2.Normalize(Horizontal.Get(vehicle.Node.Forward));
        var right = new Vector2(forward.Y, -forward.X);
        return MathF.Abs(Vector2.Dot(offset, forward)) <= extent.X && MathF.Abs(Vector2.Dot(offset, right)) <= extent.Y;
    }

    /// <summary>Whether the segment from start to end crosses the one from otherStart to otherEnd.</summary>
    /// <param name="hitDistance">Metres from start to the crossing.</param>
    public static bool DoLinesCross(Vector2 start, Vector2 end, Vector2 otherStart, Vector2 otherEnd, out float hitDistance)
    {
        var direction = Vector2.Normalize(end - start);
        var otherLine = otherEnd - otherStart;
        var otherNormal = new Vector2(otherLine.Y, -otherLine.X);
        hitDistance = -Vector2.Dot(start - otherStart, otherNormal) / Vector2.Dot(direction, otherNormal);
        // For parallel lines the distance is NaN or infinite.
        if (!(hitDistance >= 0) || hitDistance * hitDistance >= Vector2.DistanceSquared(start, end)) return false;
        var distanceAlongOther = Vector2.Dot(start + direction * hitDistance - otherStart, otherLine);
        return distanceAlongOther >= 0 && distanceAlongOther < otherLine.LengthSquared();
    }

    /// <summary>Whether a vehicle blocks the segment from start to end, and at which point.</summary>
    public static bool Blocks(Vector2 start, Vector2 end, VehicleController vehicle, Vector2 extent, out Vector2 hitPoint)
    {
        hitPoint = start;
        if (Contains(start, vehicle, extent)) return true;
        var centre = Horizontal.Get(vehicle.Node.Position);
        var forward = Vector2.Normalize(Horizontal.Get(vehicle.Node.Forward));
        var frontOffset = forward * extent.X;
        var sideOffset = new Vector2(forward.Y, -forward.X) * extent.Y;
        ReadOnlySpan<Vector2> corners =
        [
            centre + frontOffset + sideOffset, centre + frontOffset - sideOffset,
            centre - frontOffset - sideOffset, centre - frontOffset + sideOffset,
        ];
        var minDistance = float.PositiveInfinity;
        for (var i = 0; i < corners.Length; i++)
        {
            var nextCorner = corners[(i + 1) % corners.Length];
            if (DoLinesCross(start, end, corners[i], nextCorner, out var distance))
                minDistance = MathF.Min(minDistance, distance);
        }
        if (minDistance == float.PositiveInfinity) return false;
        hitPoint = start + Vector2.Normalize(end - start) * minDistance;
        return true;
    }
}
