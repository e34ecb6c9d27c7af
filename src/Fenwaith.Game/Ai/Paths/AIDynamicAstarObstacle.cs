namespace Fenwaith.Game;

/// <summary>Reports to the pathfinder when a vehicle or its wreck has moved, so that bots drive around it.</summary>
public sealed partial class AIDynamicAstarObstacle : Component
{
    private const float MinMovementMetres = 1, CheckIntervalSeconds = 0.5f;

    public required VehicleController Vehicle { get; init; }
    public required Pathfinder Pathfinder { get; init; }
    public required Collider Collider { get; init; } // the collider that other vehicles run into

    /// <summary>The bounding box that was last reported to the pathfinder.</summary>
    public BoundingBox Bounds { get; private set; }

    public override void OnStarted()
    {
        Pathfinder.Obstacles.Add(this);
        Begin(ReportMovements());
    }

    public override void OnDestroyed() => Pathfinder.Obstacles.Remove(this);

    private IEnumerator<Wait> ReportMovements()
    {
        while (true)
        {
            var newBounds = BoundingBox.GetAround(Collider);
            if (newBounds.DiffersFrom(Bounds, MinMovementMetres)) ReportMove(newBounds);
            yield return Wait.ForSeconds(CheckIntervalSeconds);
        }
    }

    /// <summary>Reports the old and the new bounding box to the pathfinder, or a single box around both if its volume is smaller.</summary>
    private void ReportMove(BoundingBox newBounds)
    {
        var oldBounds = Bounds;
        Bounds = newBounds;
        var combinedBounds = oldBounds.Combine(newBounds);
        if (combinedBounds.Volume < oldBounds.Volume + newBounds.Volume) Pathfinder.Obstacles.Refresh(combinedBounds);
        else
        {
            Pathfinder.Obstacles.Refresh(oldBounds);
            Pathfinder.Obstacles.Refresh(newBounds);
        }
    }
}

/// <summary>A box whose sides are parallel to the axes of the map.</summary>
public readonly record struct BoundingBox(Vector3 Min, Vector3 Max)
{
    public float Volume => (Max.X - Min.X) * (Max.Y - Min.Y) * (Max.Z - Min.Z);

    public static BoundingBox GetAround(Collider collider)
    {
        var node = collider.Node;
        var halfSize = collider.Shape.Size / 2;
        var extents = Vector3.Abs(node.Right) * halfSize.X
            + Vector3.Abs(node.Up) * halfSize.Y
            + Vector3.Abs(node.Forward) * halfSize.Z;
        return new(node.Position - extents, node.Position + extents);
    }

    public BoundingBox Combine(BoundingBox other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    /// <summary>Whether a side of the other box is more than some metres away from the same side of this one.</summary>
    public bool DiffersFrom(BoundingBox other, float metres) =>
        GetLargestComponent(other.Min - Min) > metres || GetLargestComponent(other.Max - Max) > metres;

    private static float GetLargestComponent(Vector3 offset)
    {
        var distances = Vector3.Abs(offset);
        return MathF.Max(distances.X, MathF.Max(distances.Y, distances.Z));
    }
}
