namespace Fenwaith.Game;

/// <summary>A vehicle's bounding box, extended by a margin on all sides. It turns with the vehicle.</summary>
internal readonly struct VehicleBox(VehicleController vehicle, float margin)
{
    // Opposite corners in the vehicle's local space
    private readonly Vector3 _min = vehicle.LocalBounds.Min - new Vector3(margin);
    private readonly Vector3 _max = vehicle.LocalBounds.Max + new Vector3(margin);

    public bool Contains(Vector3 point)
    {
        var localPoint = vehicle.Node.ToLocal(point);
        return Vector3.Clamp(localPoint, _min, _max) == localPoint;
    }

    /// <summary>Whether any part of the line between two different points is inside the box.</summary>
    public bool Intersects(Vector3 lineStart, Vector3 lineEnd)
    {
        var localStart = vehicle.Node.ToLocal(lineStart);
        var direction = vehicle.Node.ToLocal(lineEnd) - localStart;
        // Where the line crosses the planes of the box's sides, as fractions of its length.
        // They are infinite for planes to which the line is parallel.
        var minCrossings = (_min - localStart) / direction;
        var maxCrossings = (_max - localStart) / direction;
        // The line is inside the box after it has entered on all three axes, and before it leaves on the first one.
        var entries = Vector3.Min(minCrossings, maxCrossings);
        var exits = Vector3.Max(minCrossings, maxCrossings);
        var entry = Math.Max(entries.X, Math.Max(entries.Y, entries.Z));
        var exit = Math.Min(exits.X, Math.Min(exits.Y, exits.Z));
        return Math.Max(entry, 0) <= Math.Min(exit, 1);
    }
}
