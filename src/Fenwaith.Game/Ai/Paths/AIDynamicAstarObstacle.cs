namespace Fenwaith.Game;

/// <summary>
/// Reports a vehicle's position to the pathfinder whenever it has moved, so that bots drive around the vehicle, and later around its wreck.
/// Attached to the vehicle and not to its collider, because the collider of a destroyed robot is switched off.
/// </summary>
public sealed partial class AIDynamicAstarObstacle : Component
{
    /// <summary>Metres that a side of the bounding box has to move before the pathfinder is notified.</summary>
    private const float MinMovement = 1;

    /// <summary>Seconds between two checks of whether the vehicle has moved.</summary>
    private const float CheckSeconds = 0.5f;

    public required VehicleController Vehicle { get; init; }
    public required Pathfinder Pathfinder { get; init; }

    /// <summary>The collider that other vehicles run into.</summary>
    public required Collider Collider { get; init; }

    /// <summary>The bounding box that was last reported to the pathfinder.</summary>
    public BoundingBox Bounds { get; private set; }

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
            var newBounds = BoundingBox.GetAround(Collider);
            if (newBounds.DiffersFrom(Bounds, MinMovement)) DoUpdateGraphs(newBounds);
            yield return Wait.ForSeconds(CheckSeconds);
        }
    }

    /// <summary>Reports the old and the new bounding box to the pathfinder, or a single box around both if its volume is smaller.</summary>
    private void DoUpdateGraphs(BoundingBox newBounds)
    {
        var oldBounds = Bounds;
        Bounds = newBounds;
        var combinedBounds = oldBounds.Combine(newBounds);
        if (combinedBounds.Volume < oldBounds.Volume + newBounds.Volume)
        {
            Pathfinder.Obstacles.Update(combinedBounds);
            return;
        }
        Pathfinder.Obstacles.Update(oldBounds);
        Pathfinder.Obstacles.Update(newBounds);
    }
}
