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
    public (Vector3 Min, Vector3 Max) prevBounds { get; private set; }

    private (Vector3 Min, Vector3 Max) Bounds
    {
        get
        {
            var (node, halfSize) = (col.Node, col.Shape.Size / 2);
            var extents = Vector3.Abs(node.Right) * halfSize.X + Vector3.Abs(node.Up) * halfSize.Y + Vector3.Abs(node.Forward) * halfSize.Z;
            return (node.Position - extents, node.Position + extents);
        }
    }

    public override void OnStarted()
    {
        Pathfinder.Obstacles.Add(this);
        Begin(UpdateGraphs());
    }

    public override void OnDestroyed() => Pathfinder.Obstacles.Remove(this);

    private IEnumerator<Wait> UpdateGraphs()
    {
        while (true)
        {
            var newBounds = Bounds;
            if (HasMoved(prevBounds.Min, newBounds.Min) || HasMoved(prevBounds.Max, newBounds.Max)) DoUpdateGraphs(newBounds);
            yield return Wait.ForSeconds(checkTime);
        }
    }

    private static bool HasMoved(Vector3 from, Vector3 to)
    {
        var movement = Vector3.Abs(to - from);
        return movement.X > updateError || movement.Y > updateError || movement.Z > updateError;
    }

    /// <summary>Reports the old and the new bounding box to the pathfinder, or a single box around both if its volume is smaller.</summary>
    private void DoUpdateGraphs((Vector3 Min, Vector3 Max) newBounds)
    {
        var oldBounds = prevBounds;
        prevBounds = newBounds;
        var combinedBounds = (Vector3.Min(oldBounds.Min, newBounds.Min), Vector3.Max(oldBounds.Max, newBounds.Max));
        if (BoundsVolume(combinedBounds) < BoundsVolume(oldBounds) + BoundsVolume(newBounds))
        {
            Pathfinder.Obstacles.Update(combinedBounds);
            return;
        }
        Pathfinder.Obstacles.Update(oldBounds);
        Pathfinder.Obstacles.Update(newBounds);
    }

    private static float BoundsVolume((Vector3 Min, Vector3 Max) bounds)
    {
        var size = bounds.Max - bounds.Min;
        return size.X * size.Y * size.Z;
    }
}
