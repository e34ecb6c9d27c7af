namespace Fenwaith.Game;

/// <summary>Decides for one frame which vehicles have a label, and where on the screen it is.</summary>
/// <remarks>Positions are in pixels from the lower left corner. Z is the distance from the camera.</remarks>
/// <param name="layer">The node that covers the part of the screen in which labels can be placed.</param>
internal readonly struct LabelPlacement(Camera camera, PlayerCamera? playerCamera, Node? layer)
{
    public const float LabelOffset = 22; // in pixels above a vehicle's label point

    private const float ScoreHeight = 220; // at the top of the screen. Names keep it free

    /// <summary>Vehicles farther away than this many metres have no label.</summary>
    public required float MaxDistance { get; init; }
    public required EnemyLabelMode EnemyLabels { get; init; }
    public required VehicleController? NamedVehicle { get; init; }

    private static float MaxNameY => Screen.Height - ScoreHeight;
    private Vector3 ViewerPosition => playerCamera?.Target.OrNull()?.Position ?? camera.Node.Position;

    /// <summary>Whether the player is aiming at the vehicle. Its name and hit points are shown at any distance.</summary>
    public bool IsAimedAt(VehicleController vehicle) => vehicle == playerCamera?.Targets.OutlinedVehicle;

    /// <summary>Returns where a vehicle's label is. Null if it has none, or if it's out of view.</summary>
    public Vector3? FindLabelPosition(VehicleController vehicle, Node labelPoint)
    {
        var isFollowedByCamera = labelPoint == playerCamera?.Target;
        if (vehicle.IsDestroyed || isFollowedByCamera) return null;
        if (!vehicle.IsSpotted && !IsAimedAt(vehicle)) return null;
        if (vehicle.IsEnemy && !CanEnemyHaveLabel(vehicle)) return null;
        return FindScreenPosition(vehicle, labelPoint.Position);
    }

    private bool CanEnemyHaveLabel(VehicleController enemy) =>
        EnemyLabels == EnemyLabelMode.Always || (EnemyLabels == EnemyLabelMode.WhileOutlined && enemy.IsOutlined);

    /// <summary>Returns where a vehicle's label point is. Null if it's too far away or out of view.</summary>
    public Vector3? FindScreenPosition(VehicleController vehicle, Vector3 labelPoint)
    {
        var position = camera.ToScreen(labelPoint);
        if (IsAimedAt(vehicle)) position = ClampToMiddle(position);
        else if (!IsNearViewer(labelPoint)) return null;
        else if (vehicle == NamedVehicle)
        {
            // Keeps the name below the score, unless the vehicle itself is higher up.
            var maxY = MathF.Max(MaxNameY, camera.ToScreen(vehicle.LockPosition).Y);
            position.Y = MathF.Min(position.Y, maxY);
        }
        return IsInView(position) ? position : null;
    }

    /// <summary>Checked even for spotted vehicles, because bots on this client are always spotted.</summary>
    private bool IsNearViewer(Vector3 labelPoint) =>
        Vector3.DistanceSquared(labelPoint, ViewerPosition) <= MaxDistance * MaxDistance;

    private bool IsInView(Vector3 position)
    {
        if (position is not { X: >= 0, Y: >= 0, Z: >= 0 }) return false;
        return layer == null || layer.Area.Contains(new(position.X, position.Y));
    }

    /// <summary>Keeps the name of the player's target in the middle half of the screen and below the score.</summary>
    public static Vector3 ClampToMiddle(Vector3 position) =>
        new(Math.Clamp(position.X, Screen.Width * 0.25f, Screen.Width * 0.75f), MathF.Min(position.Y, MaxNameY), position.Z);
}
