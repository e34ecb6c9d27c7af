namespace Fenwaith.Game;

/// <summary>
/// Helps the player to aim at enemies near the crosshair. In battles with an <see cref="AssistedAimingController"/>, the gun turns to them,
/// and aim assist is either on or off. In others the camera turns to them, either completely or only up and down.
/// </summary>
public sealed class AimAssist(VehicleController vehicle, AimRays rays)
{
    private readonly GunAimAssist _gunAssist = new(vehicle, rays);

    /// <summary>Largest angle from the crosshair at which an enemy is selected, in degrees.</summary>
    public float MaxAngle { get; set; } = 15;

    /// <summary>Factor for the dispersion of shells while aim assist turns the camera.</summary>
    public float DispersionFactor { get; set; } = 1.5f;

    /// <inheritdoc cref="GunAimAssist.Target"/>
    public Vector3? Target => _gunAssist.Target;

    /// <inheritdoc cref="GunAimAssist.AimedTarget"/>
    public Vector3? AimedTarget => _gunAssist.AimedTarget;

    /// <summary>Whether aim assist turns the camera. Turret, gun and reticle keep up with it.</summary>
    public bool IsTurningCamera => vehicle.Battle?.playerCamera is { Targets.IsCameraAssisted: true };

    /// <summary>Null in battles in which the camera turns instead of the gun.</summary>
    private static AssistedAimingController? GunController =>
        AssistedAimingController.Instance is { Settings.IsEnabled: true } controller ? controller : null;

    /// <summary>Creates the aim assist spheres of all enemies when the battle starts. Later ones get theirs when they are seen.</summary>
    public void CreateAimSpheres()
    {
        if (vehicle.Battle == null || GunController is not { } controller) return;
        foreach (var enemy in vehicle.Battle.Vehicles.FindLivingEnemies())
            enemy.GetOrCreateAimSphere(controller.Settings);
    }

    /// <summary>Runs the aim assist that the player has selected.</summary>
    public void Update(Vector3 aimPoint, VehicleController? enemyUnderCrosshair = null)
    {
        if (vehicle.Battle is not { IsGameStarted: true, playerCamera: { } camera } battle) return;
        var view = CreateView(battle, camera, aimPoint, enemyUnderCrosshair);
        // Needed even while aim assist is off: trees in front of the nearest vehicle become transparent.
        camera.Targets.NearestVehicle = view.FindNearestVehicle();
        var mode = UserSettings.Instance.Options.AimAssist;
        if (GunController is { } controller) _gunAssist.Update(controller, view, isOn: mode != AimAssistMode.Off, battle.Gui?.ControlPanel);
        else if (mode == AimAssistMode.VerticalOnly) CameraAimAssist.TurnVertically(view);
        else if (mode != AimAssistMode.Off) CameraAimAssist.TurnToSelectedEnemy(view);
    }

    /// <summary>Runs the aim assist that only turns the camera up and down.</summary>
    public void UpdateVertically(Vector3 aimPoint)
    {
        if (vehicle.Battle is { playerCamera: { } camera } battle)
            CameraAimAssist.TurnVertically(CreateView(battle, camera, aimPoint));
    }

    private CrosshairView CreateView(
        GameManager battle, PlayerCamera camera, Vector3 aimPoint, VehicleController? enemyUnderCrosshair = null) =>
        new(vehicle, camera, aimPoint, battle.Vehicles.All) { EnemyUnderCrosshair = enemyUnderCrosshair, MaxAssistAngle = MaxAngle };
}
