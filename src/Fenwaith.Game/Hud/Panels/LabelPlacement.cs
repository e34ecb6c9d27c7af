namespace Fenwaith.Game;

/// <summary>When enemies have a label.</summary>
internal enum EnemyLabelMode { Never, WhileOutlined, Always }

/// <summary>In clan wars and some battles of experienced players, enemies only have a label while the player aims at them.</summary>
internal readonly record struct EnemyLabelRule(bool IsClanWar, bool HidesEnemiesFromVeterans)
{
    public bool HidesEnemies => IsClanWar || HidesEnemiesFromVeterans;

    public EnemyLabelMode Apply(GameManager? battle)
    {
        if (battle is not { IsGameStarted: true }) return EnemyLabelMode.Never;
        if (!HidesEnemies) return EnemyLabelMode.Always;
        var canSeeOutlines = IsClanWar || battle.Vehicles.Own is { IsDestroyed: false };
        return canSeeOutlines ? EnemyLabelMode.WhileOutlined : EnemyLabelMode.Never;
    }
}

/// <summary>Decides for one frame which vehicles have a label, and where it is. Heights are measured from the bottom.</summary>
/// <param name="layer">The node that covers the part of the screen in which labels can be placed.</param>
internal readonly struct LabelPlacement(Camera camera, PlayerCamera? playerCamera, Node? layer)
{
    /// <summary>Vertical distance between a vehicle's label point and its label, in screen units.</summary>
    public const float LabelOffset = 22;

    private const float ScoreHeight = 220; // height of the area at the top of the screen that names keep free for the score, in pixels

    /// <summary>Vehicles farther away than this many metres have no label.</summary>
    public required float MaxDistance { get; init; }
    public required EnemyLabelMode EnemyLabels { get; init; }
    public required VehicleController? NamedVehicle { get; init; }

    private static float MaxNameHeight => Screen.Height - ScoreHeight;
    private Vector3 ViewerPosition => playerCamera?.Target.OrNull()?.Position ?? camera.Node.Position;

    /// <summary>Whether the player is aiming at the vehicle. Its name and hit points are shown at any distance.</summary>
    public bool IsAimedAt(VehicleController vehicle) => vehicle == playerCamera?.Targets.OutlinedVehicle;

    /// <summary>Returns where the label of a vehicle is, in pixels. Null if the vehicle has no label, or if it's out of view.</summary>
    public Vector3? FindLabelPosition(VehicleController vehicle, Node labelPoint)
    {
        if (vehicle.IsDestroyed || labelPoint == playerCamera?.Target) return null;
        if (!vehicle.IsSpotted && !IsAimedAt(vehicle)) return null;
        var canHaveLabel = !vehicle.IsEnemy || EnemyLabels switch
        {
            EnemyLabelMode.Always => true,
            EnemyLabelMode.WhileOutlined => vehicle.IsOutlined,
            _ => false,
        };
        return canHaveLabel ? ProjectLabelPoint(vehicle, labelPoint.Position) : null;
    }

    /// <summary>Projects a label point to the screen, in pixels. Null if the vehicle is too far away or out of view.</summary>
    public Vector3? ProjectLabelPoint(VehicleController vehicle, Vector3 labelPoint)
    {
        var position = camera.ToScreen(labelPoint);
        if (IsAimedAt(vehicle))
        {
            position = ClampToCentre(position);
            return IsInView(position) ? position : null;
        }
        if (vehicle == NamedVehicle)
        {
            // Keeps the name below the score, unless the vehicle itself is higher up.
            var maxHeight = MathF.Max(MaxNameHeight, camera.ToScreen(vehicle.LockPosition).Y);
            position.Y = MathF.Min(position.Y, maxHeight);
        }
        // This has to be checked even for visible vehicles, because bots that run on this client are always visible.
        var isNear = Vector3.DistanceSquared(labelPoint, ViewerPosition) <= MaxDistance * MaxDistance;
        return isNear && IsInView(position) ? position : null;
    }

    private bool IsInView(Vector3 position)
    {
        if (position is not { X: >= 0, Y: >= 0, Z: >= 0 }) return false; // a negative Z is behind the camera
        return layer == null || layer.Area.Contains(new(position.X, position.Y));
    }

    /// <summary>Moves the name of the player's target to the middle half of the screen, so that it's visible at close range.</summary>
    public static Vector3 ClampToCentre(Vector3 position) =>
        new(Math.Clamp(position.X, Screen.Width * 0.25f, Screen.Width * 0.75f), MathF.Min(position.Y, MaxNameHeight), position.Z);
}
