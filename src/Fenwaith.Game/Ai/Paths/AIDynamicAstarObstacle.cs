namespace Fenwaith.Game;

/// <summary>
/// Reports a vehicle's position to the pathfinder whenever it has moved, so that bots drive around the vehicle, and later around its wreck.
/// Attached to the vehicle and not to its collider, because the collider of a destroyed robot is switched off.
/// </summary>
public sealed class AIDynamicAstarObstacle : Component
{
    /// <summary>Metres that a side of the bounding box has to move before the pathfinder is notified.</summary>
    private const float updateError = 1;

    /// <summary>Seconds between two checks of whether the vehicle has moved.</summary>
    private const float checkTime = 0.5f;

    public required VehicleController Vehicle { get; init; }
    public required Pathfinder Pathfinder { get; init; }

    /// <summary>The collider that other vehicles run into.</summary>
    public required Collider col { get; init; }

    /// <summary>The bounding box that was last reported to the pathfinder.</summary>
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

    /// <summary>Reports the old and the new bounding box together, unless the box around both is larger than the two added up.</summary>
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
