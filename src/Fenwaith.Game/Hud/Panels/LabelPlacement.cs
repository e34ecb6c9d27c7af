namespace Fenwaith.Game;

/// <summary>When enemies have a label over their vehicles.</summary>
internal enum EnemyLabels { Never, WhileOutlined, Always }

/// <summary>Decides for one frame which vehicles have a label, and where on the screen it is.</summary>
/// <param name="layer">The node that covers the part of the screen in which labels can be placed.</param>
internal readonly struct LabelPlacement(Camera camera, PlayerCamera? playerCamera, Node? layer)
{
    /// <summary>Vertical distance between a vehicle's label point and its label, in screen units.</summary>
    public const float LabelOffset = 22;

    /// <summary>Vehicles farther away than this many metres have no label.</summary>
    public required float MaxDistance { get; init; }
    public required EnemyLabels EnemyLabels { get; init; }

    /// <summary>The vehicle whose name is shown.</summary>
    public required VehicleController? NamedVehicle { get; init; }

    /// <summary>
    /// Greatest height on the screen at which a vehicle's name can be placed, in pixels. Higher up, it would cover the score.
    /// </summary>
    private static float MaxNameHeight => Screen.Height - 220;

    private Vector3 ViewerPosition => playerCamera?.Target.OrNull()?.Position ?? camera.Node.Position;

    /// <summary>Whether the player is aiming at the vehicle. Its name and hit points are shown at any distance.</summary>
    public bool IsAimedAt(VehicleController vehicle) => vehicle == playerCamera?.Targets.OutlinedVehicle;

    /// <summary>Returns the position of a vehicle's label point on the screen, in pixels. Null if the vehicle has no label.</summary>
    public Vector3? FindLabelPosition(VehicleController vehicle, Node labelPoint)
    {
        if (vehicle.IsDestroyed || labelPoint == playerCamera?.Target) return null;
        if (!vehicle.IsSpotted && !IsAimedAt(vehicle)) return null;
        var canHaveLabel = !vehicle.IsEnemy || EnemyLabels == EnemyLabels.Always
            || (EnemyLabels == EnemyLabels.WhileOutlined && vehicle.IsOutlined);
        return canHaveLabel ? FindScreenPosition(vehicle, labelPoint.Position) : null;
    }

    /// <summary>
    /// Returns the position of a vehicle's label point on the screen, in pixels. Null if the vehicle is too far away, or outside the part of
    /// the screen that shows the battle.
    /// </summary>
    public Vector3? FindScreenPosition(VehicleController vehicle, Vector3 labelPoint)
    {
        var position = camera.ToScreen(labelPoint);
        if (IsAimedAt(vehicle)) position = ClampToScreen(position);
        else if (vehicle == NamedVehicle) // keeps the name below the score, unless the vehicle itself is higher up
            position.Y = MathF.Min(position.Y, MathF.Max(MaxNameHeight, camera.ToScreen(vehicle.LockPosition).Y));
        if (position is not { X: >= 0, Y: >= 0, Z: >= 0 } || layer?.Area.Contains(new(position.X, position.Y)) == false) return null;
        return IsAimedAt(vehicle) || IsNearEnough(labelPoint) ? position : null;
    }

    /// <summary>
    /// Whether the vehicle is near enough for a label. This has to be checked even for visible vehicles, because bots that run on this
    /// client are always visible.
    /// </summary>
    private bool IsNearEnough(Vector3 labelPoint) =>
        Vector3.DistanceSquared(labelPoint, ViewerPosition) <= MaxDistance * MaxDistance;

    /// <summary>Keeps the name of the vehicle that the player is aiming at on the screen, even if the vehicle is very close.</summary>
    public static Vector3 ClampToScreen(Vector3 position) =>
        new(Math.Clamp(position.X, Screen.Width * 0.25f, Screen.Width * 0.75f), MathF.Min(position.Y, MaxNameHeight), position.Z);
}
