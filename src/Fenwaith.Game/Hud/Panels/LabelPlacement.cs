namespace Fenwaith.Game;

/// <summary>Decides which vehicles have a label, and where on the screen it is.</summary>
/// <param name="layer">The node that covers the part of the screen in which labels can be placed.</param>
internal sealed class LabelPlacement(Camera camera, Node? layer, bool hidesEnemiesFromVeterans)
{
    /// <summary>Vertical distance between a vehicle's label point and its label, in screen units.</summary>
    public const float LabelOffset = 22;

    private readonly PlayerCamera? _playerCamera = camera.Node.Get<PlayerCamera>();

    public Camera Camera => camera;

    /// <summary>Vehicles farther away than this many metres have no label.</summary>
    public float MaxDistance { get; set; }

    /// <summary>
    /// Whether enemies only have a label while the player is aiming at them. This is the case in clan wars and, if the server has enabled
    /// it, for experienced players.
    /// </summary>
    public bool HidesEnemies => TeamPlay.IsBrigadeWar || hidesEnemiesFromVeterans;

    /// <summary>The vehicle that the player is aiming at. Its name and hit points are shown at any distance.</summary>
    public VehicleController? Target => _playerCamera?.Targets.OutlinedVehicle.OrNull();

    /// <summary>The vehicle whose name is shown.</summary>
    public VehicleController? NamedVehicle { get; set; }

    /// <summary>
    /// Greatest height on the screen at which a vehicle's name can be placed, in pixels. Higher up, it would cover the score.
    /// </summary>
    private static float MaxNameHeight => Screen.Height - 220;

    private Vector3 ViewerPosition => _playerCamera?.Target.OrNull()?.Position ?? camera.Node.Position;

    public bool IsAimedAt(VehicleController vehicle) => vehicle == _playerCamera?.Targets.OutlinedVehicle;

    /// <summary>Returns the position of a vehicle's label point on the screen, in pixels. Null if the vehicle has no label.</summary>
    public Vector3? FindLabelPosition(VehicleController vehicle, Node labelPoint)
    {
        if (vehicle.IsDestroyed || labelPoint == _playerCamera?.Target) return null;
        if (!vehicle.IsSpotted && !IsAimedAt(vehicle)) return null;
        return vehicle.IsEnemy && !CanEnemyHaveLabel(vehicle) ? null : FindScreenPosition(vehicle, labelPoint.Position);
    }

    private bool CanEnemyHaveLabel(VehicleController enemy)
    {
        if (GameManager.Instance is not { IsGameStarted: true } battle) return false;
        if (!HidesEnemies) return true;
        return enemy.IsOutlined && (TeamPlay.IsBrigadeWar || battle.Vehicles.Own is { IsDestroyed: false });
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
