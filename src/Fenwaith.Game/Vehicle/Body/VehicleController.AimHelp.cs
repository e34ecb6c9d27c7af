namespace Fenwaith.Game;

// Aim assist for the player. It selects the vehicle closest to the crosshair. In battles with an AssistedAimingController, the gun turns to
// that vehicle and the camera follows. In other battles the camera turns, and the gun follows.
public partial class VehicleController
{
    private const float AssistTurnSpeed = 25;

    /// <summary>Largest angle from the crosshair at which enemies are marked, in degrees.</summary>
    private const float MaxMarkAngle = 80;

    /// <summary>
    /// How many degrees closer to the crosshair another enemy must be to replace the selected one. Prevents the selection from flickering.
    /// </summary>
    private const float SelectionHysteresis = 1;

    /// <summary>Seconds between two line-of-sight checks. Each of them checks one enemy.</summary>
    private const float SecondsBetweenChecks = 0.05f;

    private readonly AimAssistance _aimAssistance;
    private int _checkedIndex;
    private double _nextCheckAt;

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
    /// <param name="gunSightHitPoint">The point under the crosshair.</param>
    public void SetGunSightToNearestTank(Vector3 gunSightHitPoint)
    {
        if (gameManager is not { IsGameStarted: true, playerCamera: { } view }) return;
        // Also needed while aim assist is off: trees in front of the nearest vehicle turn transparent.
        view.NearestTankToOTM = FindNearestVehicle(view, gunSightHitPoint, enemiesOnly: false, out _);
        var help = UserSettings.Instance.AutomaticGunSight;
        if (AssistedAimingController.Instance is { UseAssistedAiming: true } settings)
        {
            UpdateAimAssist(settings, view, gunSightHitPoint, isHelping: help != AutoAimSwitcher.Off);
            return;
        }
        if (help == AutoAimSwitcher.HeightOnly) SetGunSightToNearestTankVerticalOnly(gunSightHitPoint);
        else if (help != AutoAimSwitcher.Off) TurnCameraToSelected(view, gunSightHitPoint);
    }

    public void SetGunSightToNearestTankVerticalOnly(Vector3 gunSightHitPoint)
    {
        if (gameManager?.playerCamera is not { } view) return;
        var nearest = FindNearestVehicle(view, gunSightHitPoint, enemiesOnly: true, out var angle);
        if (nearest == null || angle > minAngleForAutomaticGunSight)
        {
            view.RestartAutoaim();
            view.SelectedAssistedAimTank = null;
            return;
        }
        view.SelectedAssistedAimTank = nearest;
        view.IsAutoAim = true;
        view.UpdateCameraPositionBySemiAim(GetCameraTurnTo(nearest, view, gunSightHitPoint).Y);
    }

    /// <summary>
    /// Turns the gun towards the selected enemy, and lets the camera follow slowly. If the player has switched aim assist off, enemies are
    /// only marked.
    /// </summary>
    private void UpdateAimAssist(AssistedAimingController settings, PlayerCamera view, Vector3 sightPoint, bool isHelping)
    {
        var seen = IsEnemyTankInGunSight(gunSightHit) ? GetVehicle(gunSightHit) : null;
        var enemy = ChooseEnemy(settings.StaticVisual, view, sightPoint, seen);
        var isAimedAt = seen == null
            ? IsWithinAngle(minAngleForAutomaticGunSight, enemy, view, sightPoint)
            : seen == enemy;
        var isBeside = _aimAssistance.Update(
            settings, view, isHelping && isAimedAt ? enemy : null, sightPoint, isInSight: seen != null);
        if (settings.StaticVisual.UseStaticVisual) MarkEnemies(settings, view, sightPoint);
        if (!isBeside || !settings.MoveStretchingReticleToRotobotCenter) return;
        var turn = GetCameraTurnTo(enemy!, view, sightPoint, settings.StretchingReticleSpeed);
        view.UpdateCameraPositionByAutoAim(turn.X, turn.Y);
    }

    /// <summary>
    /// Selects the enemy that the player has locked on to. If there is none, selects the enemy under the crosshair, or else the one closest
    /// to the crosshair, at any angle.
    /// </summary>
    private VehicleController? ChooseEnemy(
        StaticAssistedAimingVisual visual, PlayerCamera view, Vector3 sightPoint, VehicleController? seen)
    {
        visual.IsLocked &= view.NearestTank is { IsDestroyed: false, IsCulled: false, IsGone: false };
        if (visual.IsLocked) return view.NearestTank;
        var enemy = seen ?? FindNearestVehicle(view, sightPoint, enemiesOnly: true, out _);
        var widest = visual.UseLockOnStyle ? MaxMarkAngle : minAngleForAutomaticGunSight;
        view.NearestTank = enemy == seen || IsWithinAngle(widest, enemy, view, sightPoint) ? enemy : null;
        return enemy;
    }

    private static bool IsWithinAngle(float degrees, VehicleController? enemy, PlayerCamera view, Vector3 sightPoint) =>
        enemy != null && AngleTo(enemy, view, sightPoint) <= degrees;

    /// <summary>
    /// Marks the enemies that the player can see and hit. Checking this takes raycasts, so only one enemy is checked at a time.
    /// </summary>
    private void MarkEnemies(AssistedAimingController settings, PlayerCamera view, Vector3 sightPoint)
    {
        if (GameGuiManager.Instance?.gameHudController is not { } screen) return;
        var visual = settings.StaticVisual;
        var all = gameManager!.GetAllTankControllers();
        var isLooking = Clock.Now >= _nextCheckAt;
        var inView = 0;
        for (var i = 0; i < all.Count; i++)
        {
            if (all[i] is not { IsEnemy: true, IsDestroyed: false, IsCulled: false, TargetLockPoint: not null } enemy) continue;
            var isNearest = enemy == view.NearestTank;
            var isLocked = isNearest && visual.IsLocked;
            if (!isLocked && AngleTo(enemy, view, sightPoint) > MaxMarkAngle) continue;
            var volume = enemy.SetAssistetTrigger(settings);
            var isLookedAt = inView++ == _checkedIndex && isLooking;
            if (isLookedAt && IsFirstFrom(jointGunBarrel, enemy) && IsFirstFrom(view.Node, enemy)) volume.SetReachable();
            var distance = Vector3.Distance(Node.Position, enemy.Node.Position);
            if (distance <= visual.MinVisibilityDistance || !(volume.IsReachable || isLocked)) continue;
            var radius = volume.ColliderSize(distance, viewRange);
            var hasRing = isLocked || (isNearest && _aimAssistance.Target != null);
            var hasMark = visual.UseOtherMarker && !(isNearest && _aimAssistance.ShowsLeadMarker);
            if (hasRing) screen.assistedStaticAiming?.Activate(enemy, radius, distance, isLocked);
            else if (hasMark) screen.ActivateOtherAiming(enemy, radius, distance);
        }
        if (!isLooking) return;
        _checkedIndex = _checkedIndex + 1 < inView ? _checkedIndex + 1 : 0;
        _nextCheckAt = Clock.Now + SecondsBetweenChecks;

        bool IsFirstFrom(Node? from, VehicleController enemy) => FindFirstEnemyTowards(enemy.LockPosition, from) == enemy;
    }

    /// <summary>
    /// Turns the camera towards the selected enemy until the enemy is destroyed or hidden. If the player takes the camera back, no enemy is
    /// selected for a second, or until the previous one is no longer close to the crosshair.
    /// </summary>
    private void TurnCameraToSelected(PlayerCamera view, Vector3 sightPoint)
    {
        var isLost = view.SelectedAutoAimTank is not { IsDestroyed: false, IsCulled: false, IsGone: false };
        if (view.IsAutoAim && isLost) view.RestartAutoaim();
        if (!view.IsAutoAim)
        {
            if (view.SelectedAutoAimTank is { } left)
            {
                if (AngleTo(left, view, sightPoint) > minAngleForAutomaticGunSight) view.SelectedAutoAimTank = null;
                else return;
            }
            var nearest = FindNearestVehicle(view, sightPoint, enemiesOnly: true, out var angle);
            if (nearest == null || angle > minAngleForAutomaticGunSight) return;
            view.SelectedAutoAimTank = nearest;
            view.IsAutoAim = true;
        }
        var turn = GetCameraTurnTo(view.SelectedAutoAimTank!, view, sightPoint);
        view.UpdateCameraPositionByAutoAim(turn.X, turn.Y);
    }

    /// <summary>
    /// Finds the vehicle closest to the crosshair, except the one the camera follows. If several are equally close, it returns the first
    /// one in the battle's list.
    /// </summary>
    private VehicleController? FindNearestVehicle(PlayerCamera view, Vector3 sightPoint, bool enemiesOnly, out float best)
    {
        VehicleController? nearest = null;
        best = float.MaxValue;
        var all = gameManager!.GetAllTankControllers();
        for (var i = 0; i < all.Count; i++)
        {
            var vehicle = all[i];
            if (vehicle == this || vehicle.CameraTarget == view.Target) continue;
            if (vehicle is { TargetLockPoint: null } or { IsDestroyed: true } or { IsCulled: true }) continue;
            if (enemiesOnly && !vehicle.IsEnemy) continue;
            var angle = AngleTo(vehicle, view, sightPoint);
            if (enemiesOnly && vehicle == view.NearestTank) angle -= SelectionHysteresis;
            if (angle < best) (nearest, best) = (vehicle, angle);
        }
        return nearest;
    }

    private static float AngleTo(VehicleController vehicle, PlayerCamera view, Vector3 sightPoint)
    {
        var eye = view.Node.Position;
        return vehicle.TargetLockPoint is { } target
            ? Rotations.DegreesBetween(sightPoint - eye, target.Position - eye)
            : HalfTurn;
    }

    /// <summary>Calculates how far the camera turns to the right and up in this frame, in degrees.</summary>
    private static Vector2 GetCameraTurnTo(
        VehicleController vehicle, PlayerCamera view, Vector3 sightPoint, float pace = AssistTurnSpeed)
    {
        var eye = view.Node.Position;
        var now = Rotations.ToAngles(Rotations.LookAlong(sightPoint - eye, Vector3.UnitY));
        var wanted = Rotations.ToAngles(Rotations.LookAlong(vehicle.TargetLockPoint!.Position - eye, Vector3.UnitY));
        var toRight = MathUtils.ClampAngleWithin180(wanted.Y - now.Y);
        var upwards = MathUtils.ClampAngleWithin180(now.X - wanted.X);
        return new Vector2(toRight, upwards) * MathUtils.LerpFactor(pace, Clock.Delta);
    }
}
