namespace Fenwaith.Game;

/// <summary>
/// Reports a vehicle's position to the path finder whenever it has moved, so that bots drive around the vehicle, and later around its
/// wreck. Attached to the vehicle and not to its collider, because a destroyed robot switches that off.
/// </summary>
public sealed class AIDynamicAstarObstacle : Component
{
    /// <summary>
    /// How far a side of the bounding box has to move before the path finder is notified, in metres, and the seconds between two checks.
    /// </summary>
    private const float updateError = 1, checkTime = 0.5f;

    public required VehicleController Vehicle { get; init; }
    public required Pathfinder Pathfinder { get; init; }

    /// <summary>The collider that other vehicles run into.</summary>
    public required Collider col { get; init; }

    /// <summary>The bounding box last reported to the path finder.</summary>
    public (Vector3 Low, Vector3 High) prevBounds { get; private set; }

    private (Vector3 Low, Vector3 High) Bounds
    {
        get
        {
            var (node, half) = (col.Node, col.Shape.Size / 2);
            var reach = Vector3.Abs(node.Right) * half.X + Vector3.Abs(node.Up) * half.Y + Vector3.Abs(node.Forward) * half.Z;
            return (node.Position - reach, node.Position + reach);
        }
    }

    public override void Started()
    {
        Pathfinder.Add(this);
        Begin(UpdateGraphs());
    }

    public override void Ended() => Pathfinder.Remove(this);

    private IEnumerator<Wait> UpdateGraphs()
    {
        while (true)
        {
            var now = Bounds;
            if (HasMoved(prevBounds.Low, now.Low) || HasMoved(prevBounds.High, now.High)) DoUpdateGraphs(now);
            yield return Wait.Seconds(checkTime);
        }
    }

    private static bool HasMoved(Vector3 from, Vector3 to)
    {
        var way = Vector3.Abs(to - from);
        return way.X > updateError || way.Y > updateError || way.Z > updateError;
    }

    /// <summary>Updates the old and the new box in one go, unless the box around both is larger than the two together.</summary>
    private void DoUpdateGraphs((Vector3 Low, Vector3 High) now)
    {
        var before = prevBounds;
        prevBounds = now;
        var both = (Vector3.Min(before.Low, now.Low), Vector3.Max(before.High, now.High));
        if (BoundsVolume(both) < BoundsVolume(before) + BoundsVolume(now))
        {
            Pathfinder.Update(both);
            return;
        }
        Pathfinder.Update(before);
        Pathfinder.Update(now);
    }

    private static float BoundsVolume((Vector3 Low, Vector3 High) box)
    {
        var size = box.High - box.Low;
        return size.X * size.Y * size.Z;
    }
}
