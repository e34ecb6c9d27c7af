namespace Fenwaith.Game;

// Aim assist for the player. It selects the vehicle closest to the crosshair. In battles with an AssistedAimingController, the gun turns to
// that vehicle and the camera follows. In other battles the camera turns, and the gun follows.
public partial class VehicleController
{
    private const float AssistTurnSpeed = 25;

    /// <summary>Largest angle from the crosshair at which enemies are marked, in degrees.</summary>
    private const float MaxMarkerAngle = 80;

    /// <summary>
    /// How many degrees closer to the crosshair another enemy must be to replace the selected one. Prevents the selection from flickering.
    /// </summary>
    private const float SelectionHysteresis = 1;

    /// <summary>Seconds between two line-of-sight checks. Each of them checks one enemy.</summary>
    private const float SecondsBetweenChecks = 0.05f;

    private readonly AimAssistance _aimAssistance;
    private int _checkedEnemyIndex;
    private double _nextCheckTime;

    /// <summary>The sphere around this vehicle in which another player's crosshair counts as aiming at the vehicle.</summary>
    public AimingTrigger? AssistedAimingTrigger { get; private set; }

    /// <summary>Largest angle from the crosshair at which a vehicle is selected, in degrees.</summary>
    public float minAngleForAutomaticGunSight { get; set; } = 15;

    /// <summary>
    /// Whether aim assist controls the player's camera. While it does, gun and turret turn instantly. Never true for bots.
    /// </summary>
    private bool IsAimAssisted => isMine && !ExternalTurretControl && gameManager?.playerCamera is { IsAutoAim: true };

    /// <summary>
    /// Creates the aim assist spheres of all enemies when the battle starts. Enemies that join later get theirs when they first come into
    /// the player's view.
    /// </summary>
    public void SetAssistedColliders()
    {
        if (gameManager == null || AssistedAimingController.Instance is not { UseAssistedAiming: true } settings) return;
        foreach (var enemy in gameManager.GetEnemyLiveTank()) enemy.SetAssistetTrigger(settings);
    }

    public AimingTrigger SetAssistetTrigger(AssistedAimingController settings) => AssistedAimingTrigger ??= new(this, settings);

    /// <summary>Where the gun aims: at the enemy selected by aim assist, or else at the given point.</summary>
    public Vector3 GetElevateNearestTank(Vector3 point) => _aimAssistance.Target ?? point;

    /// <inheritdoc cref="GetElevateNearestTank"/>
    public Vector3 GetRotateNearestTank(Vector3 point) => _aimAssistance.Target ?? point;

    /// <summary>Runs aim assist for one frame.</summary>
    /// <param name="crosshairPoint">The point under the crosshair.</param>
    public void SetGunSightToNearestTank(Vector3 crosshairPoint)
    {
        if (gameManager is not { IsGameStarted: true, playerCamera: { } camera }) return;
        // Needed even while aim assist is off: trees in front of the nearest vehicle become transparent.
        camera.NearestTankToOTM = FindNearestVehicle(camera, crosshairPoint, enemiesOnly: false, out _);
        var aimAssistMode = UserSettings.Instance.AutomaticGunSight;
        if (AssistedAimingController.Instance is { UseAssistedAiming: true } settings)
        {
            UpdateAimAssist(settings, camera, crosshairPoint, isAssistEnabled: aimAssistMode != AutoAimSwitcher.ModeOff);
            return;
        }
        if (aimAssistMode == AutoAimSwitcher.ModeVerticalOnly) SetGunSightToNearestTankVerticalOnly(crosshairPoint);
        else if (aimAssistMode != AutoAimSwitcher.ModeOff) TurnCameraToSelectedEnemy(camera, crosshairPoint);
    }

    public void SetGunSightToNearestTankVerticalOnly(Vector3 crosshairPoint)
    {
        if (gameManager?.playerCamera is not { } camera) return;
        var nearestEnemy = FindNearestVehicle(camera, crosshairPoint, enemiesOnly: true, out var angle);
        if (nearestEnemy == null || angle > minAngleForAutomaticGunSight)
        {
            camera.RestartAutoaim();
            camera.SelectedAssistedAimTank = null;
            return;
        }
        camera.SelectedAssistedAimTank = nearestEnemy;
        camera.IsAutoAim = true;
        camera.UpdateCameraPositionBySemiAim(GetCameraRotationTo(nearestEnemy, camera, crosshairPoint).Y);
    }

    /// <summary>
    /// Turns the gun towards the selected enemy, and lets the camera follow slowly. If the player has switched aim assist off, enemies are
    /// only marked.
    /// </summary>
    private void UpdateAimAssist(AssistedAimingController settings, PlayerCamera camera, Vector3 aimPoint, bool isAssistEnabled)
    {
        var enemyUnderCrosshair = IsEnemyTankInGunSight(gunSightHit) ? GetHitVehicle(gunSightHit) : null;
        var enemy = ChooseEnemy(settings.StaticVisual, camera, aimPoint, enemyUnderCrosshair);
        var isAimedAt = enemyUnderCrosshair == null
            ? IsWithinAngle(minAngleForAutomaticGunSight, enemy, camera, aimPoint)
            : enemyUnderCrosshair == enemy;
        var isBesideEnemy = _aimAssistance.Update(
            settings, camera, isAssistEnabled && isAimedAt ? enemy : null, aimPoint, isCrosshairOnEnemy: enemyUnderCrosshair != null);
        if (settings.StaticVisual.UseStaticVisual) MarkEnemies(settings, camera, aimPoint);
        if (!isBesideEnemy || !settings.MoveStretchingReticleToRotobotCenter) return;
        var rotation = GetCameraRotationTo(enemy!, camera, aimPoint, settings.StretchingReticleSpeed);
        camera.UpdateCameraPositionByAutoAim(rotation.X, rotation.Y);
    }

    /// <summary>
    /// Selects the enemy that the player has locked on to. If there is none, selects the enemy under the crosshair, or else the one closest
    /// to the crosshair, at any angle.
    /// </summary>
    private VehicleController? ChooseEnemy(
        StaticAssistedAimingVisual visual, PlayerCamera camera, Vector3 aimPoint, VehicleController? enemyUnderCrosshair)
    {
        visual.IsLocked &= camera.NearestTank is { IsDestroyed: false, IsCulled: false, IsGone: false };
        if (visual.IsLocked) return camera.NearestTank;
        var enemy = enemyUnderCrosshair ?? FindNearestVehicle(camera, aimPoint, enemiesOnly: true, out _);
        var maxAngle = visual.UseLockOnStyle ? MaxMarkerAngle : minAngleForAutomaticGunSight;
        camera.NearestTank = enemy == enemyUnderCrosshair || IsWithinAngle(maxAngle, enemy, camera, aimPoint) ? enemy : null;
        return enemy;
    }

    private static bool IsWithinAngle(float maxAngle, VehicleController? enemy, PlayerCamera camera, Vector3 aimPoint) =>
        enemy != null && GetAngleTo(enemy, camera, aimPoint) <= maxAngle;

    /// <summary>
    /// Marks the enemies that the player can see and hit. Checking this takes raycasts, so only one enemy is checked at a time.
    /// </summary>
    private void MarkEnemies(AssistedAimingController settings, PlayerCamera camera, Vector3 aimPoint)
    {
        if (GameGuiManager.Instance?.gameHudController is not { } hud) return;
        var visual = settings.StaticVisual;
        var vehicles = gameManager!.GetAllTankControllers();
        var isCheckDue = Clock.Now >= _nextCheckTime;
        var enemyCount = 0;
        for (var i = 0; i < vehicles.Count; i++)
        {
            if (vehicles[i] is not { IsEnemy: true, IsDestroyed: false, IsCulled: false, TargetLockPoint: not null } enemy) continue;
            var isNearest = enemy == camera.NearestTank;
            var isLocked = isNearest && visual.IsLocked;
            if (!isLocked && GetAngleTo(enemy, camera, aimPoint) > MaxMarkerAngle) continue;
            var trigger = enemy.SetAssistetTrigger(settings);
            var mustCheckEnemy = enemyCount++ == _checkedEnemyIndex && isCheckDue;
            if (mustCheckEnemy && IsVisibleFrom(jointGunBarrel, enemy) && IsVisibleFrom(camera.Node, enemy)) trigger.MarkReachable();
            var distance = Vector3.Distance(Node.Position, enemy.Node.Position);
            if (distance <= visual.MinVisibilityDistance || !(trigger.IsReachable || isLocked)) continue;
            var markerSize = trigger.ColliderSize(distance, viewRange);
            var hasRing = isLocked || (isNearest && _aimAssistance.Target != null);
            var hasMarker = visual.UseOtherMarker && !(isNearest && _aimAssistance.IsLeadMarkerVisible);
            if (hasRing) hud.assistedStaticAiming?.Activate(enemy, markerSize, distance, isLocked);
            else if (hasMarker) hud.ActivateOtherAiming(enemy, markerSize, distance);
        }
        if (!isCheckDue) return;
        _checkedEnemyIndex = _checkedEnemyIndex + 1 < enemyCount ? _checkedEnemyIndex + 1 : 0;
        _nextCheckTime = Clock.Now + SecondsBetweenChecks;

        bool IsVisibleFrom(Node? origin, VehicleController enemy) => FindFirstEnemyTowards(enemy.LockPosition, origin) == enemy;
    }

    /// <summary>
    /// Turns the camera towards the selected enemy until the enemy is destroyed or hidden. After the player has turned the camera away, aim
    /// assist pauses for a moment.
    /// </summary>
    private void TurnCameraToSelectedEnemy(PlayerCamera camera, Vector3 aimPoint)
    {
        var isLost = camera.SelectedAutoAimTank is not { IsDestroyed: false, IsCulled: false, IsGone: false };
        if (camera.IsAutoAim && isLost) camera.RestartAutoaim();
        if (!camera.IsAutoAim)
        {
            if (camera.SelectedAutoAimTank is { } previousEnemy)
            {
                if (GetAngleTo(previousEnemy, camera, aimPoint) > minAngleForAutomaticGunSight) camera.SelectedAutoAimTank = null;
                else return;
            }
            var nearestEnemy = FindNearestVehicle(camera, aimPoint, enemiesOnly: true, out var angle);
            if (nearestEnemy == null || angle > minAngleForAutomaticGunSight) return;
            camera.SelectedAutoAimTank = nearestEnemy;
            camera.IsAutoAim = true;
        }
        var rotation = GetCameraRotationTo(camera.SelectedAutoAimTank!, camera, aimPoint);
        camera.UpdateCameraPositionByAutoAim(rotation.X, rotation.Y);
    }

    /// <summary>
    /// Finds the vehicle closest to the crosshair, except the one the camera follows. If several are equally close, it returns the first
    /// one in the battle's list.
    /// </summary>
    private VehicleController? FindNearestVehicle(PlayerCamera camera, Vector3 aimPoint, bool enemiesOnly, out float smallestAngle)
    {
        VehicleController? nearestVehicle = null;
        smallestAngle = float.MaxValue;
        var vehicles = gameManager!.GetAllTankControllers();
        for (var i = 0; i < vehicles.Count; i++)
        {
            var vehicle = vehicles[i];
            if (vehicle == this || vehicle.CameraTarget == camera.Target) continue;
            if (vehicle is { TargetLockPoint: null } or { IsDestroyed: true } or { IsCulled: true }) continue;
            if (enemiesOnly && !vehicle.IsEnemy) continue;
            var angle = GetAngleTo(vehicle, camera, aimPoint);
            if (enemiesOnly && vehicle == camera.NearestTank) angle -= SelectionHysteresis;
            if (angle < smallestAngle) (nearestVehicle, smallestAngle) = (vehicle, angle);
        }
        return nearestVehicle;
    }

    private static float GetAngleTo(VehicleController vehicle, PlayerCamera camera, Vector3 aimPoint)
    {
        var cameraPosition = camera.Node.Position;
        return vehicle.TargetLockPoint is { } lockPoint
            ? Rotations.DegreesBetween(aimPoint - cameraPosition, lockPoint.Position - cameraPosition)
            : HalfTurnDegrees;
    }

    /// <summary>Calculates how far the camera turns to the right and up in this frame, in degrees.</summary>
    private static Vector2 GetCameraRotationTo(
        VehicleController vehicle, PlayerCamera camera, Vector3 aimPoint, float speed = AssistTurnSpeed)
    {
        var cameraPosition = camera.Node.Position;
        var currentAngles = Rotations.ToAngles(Rotations.LookAlong(aimPoint - cameraPosition, Vector3.UnitY));
        var targetAngles = Rotations.ToAngles(Rotations.LookAlong(vehicle.TargetLockPoint!.Position - cameraPosition, Vector3.UnitY));
        var yaw = MathUtils.ClampAngleWithin180(targetAngles.Y - currentAngles.Y);
        var pitch = MathUtils.ClampAngleWithin180(currentAngles.X - targetAngles.X);
        return new Vector2(yaw, pitch) * MathUtils.GetLerpFactor(speed, Clock.Delta);
    }
}
