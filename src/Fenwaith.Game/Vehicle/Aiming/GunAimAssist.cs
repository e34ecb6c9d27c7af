namespace Fenwaith.Game;

/// <summary>
/// Aim assist for battles with an <see cref="AssistedAimingController"/>. While the crosshair is close to a visible enemy, the player's gun
/// follows that enemy and leads its movement, and the camera follows slowly. The player can also lock on to an enemy, to keep aim assist on
/// it.
/// </summary>
public sealed class GunAimAssist(VehicleController ownVehicle, AimRays rays)
{
    private const float BarrelToleranceDegrees = 2; // at a larger angle, shells would visibly leave the barrel askew

    private readonly VisiblePointFinder _visiblePointFinder = new(rays);
    private readonly EnemyMarkers _markers = new(ownVehicle, rays);

    private VehicleController? _followedEnemy; // the enemy near the crosshair that the gun can hit, or null if there is none
    private AssistedAim _aim;

    /// <summary>The point at which the gun should aim, or null if the crosshair isn't close enough to an enemy.</summary>
    public Vector3? Target => _aim.Target;

    /// <summary>The <see cref="Target"/>, or null if the barrel doesn't point at it yet.</summary>
    public Vector3? AimedTarget => _aim.Target is { } target && IsBarrelPointingAt(target) ? target : null;

    /// <param name="isOn">Whether the player has switched aim assist on. If not, enemies are only marked.</param>
    /// <param name="hud">Shows markers on enemies. Null in scenes without a battle screen.</param>
    public void Update(AssistedAimingController controller, in CrosshairView view, bool isOn, GameHudController? hud)
    {
        var enemy = UpdateSelection(controller, view);
        if (isOn && enemy != null && IsCrosshairCloseTo(enemy, view)) Follow(enemy, controller.Settings, view);
        else StopFollowing();
        view.Camera.Targets.AssistedEnemy = _followedEnemy;
        if (hud != null) ShowMarkers(hud, controller, view);
        if (_followedEnemy != null && _aim.IsBesideEnemy && controller.Settings.TurnsCamera)
            TurnCameraTowards(_followedEnemy, controller.Settings.CameraTurnSpeed, view);
    }

    private static void TurnCameraTowards(VehicleController enemy, float speed, in CrosshairView view)
    {
        var rotation = view.GetCameraStepTowards(enemy, speed);
        view.Camera.Turn(rotation.X, rotation.Y);
    }

    /// <summary>Selects the enemy that the player has locked on to or, without a lock, the one closest to the crosshair.</summary>
    private static VehicleController? UpdateSelection(AssistedAimingController controller, in CrosshairView view)
    {
        var targets = view.Camera.Targets;
        var canKeepLock = targets.LockableEnemy is { IsDestroyed: false, IsCulled: false, IsGone: false };
        if (!canKeepLock) controller.IsEnemyLocked = false;
        if (controller.IsEnemyLocked) return targets.LockableEnemy;
        var enemy = view.EnemyUnderCrosshair ?? view.FindNearestEnemy(out _);
        var canBeLocked = enemy != null && CanBeLocked(enemy, controller.Settings, view);
        targets.LockableEnemy = canBeLocked ? enemy : null;
        return enemy;
    }

    private static bool CanBeLocked(VehicleController enemy, AimAssistSettings settings, in CrosshairView view)
    {
        var maxAngle = settings.CanLockDistantEnemies ? EnemyMarkers.MaxAngle : view.MaxAssistAngle;
        return enemy == view.EnemyUnderCrosshair || view.IsWithinAngle(enemy, maxAngle);
    }

    private static bool IsCrosshairCloseTo(VehicleController enemy, in CrosshairView view)
    {
        if (enemy == view.EnemyUnderCrosshair) return true;
        var isOnOtherEnemy = view.EnemyUnderCrosshair != null; // the player then aims at that one, even if this one is locked
        return !isOnOtherEnemy && view.IsWithinAngle(enemy, view.MaxAssistAngle);
    }

    /// <summary>Aims at an enemy close to the crosshair, unless the gun can't hit it.</summary>
    private void Follow(VehicleController enemy, AimAssistSettings settings, in CrosshairView view)
    {
        var distance = Vector3.Distance(ownVehicle.Node.Position, enemy.LockPosition);
        if (distance < settings.MinDistance || _visiblePointFinder.FindPointOn(enemy) is not { } visiblePoint)
        {
            StopFollowing();
            return;
        }
        var sphere = enemy.GetOrCreateAimSphere(settings);
        sphere.Velocity.Update(sphere.Centre, isNewTarget: enemy != _followedEnemy);
        sphere.MarkReachable();
        _followedEnemy = enemy;
        _aim = AimAt(sphere, distance, visiblePoint, settings, view);
    }

    private void StopFollowing()
    {
        _followedEnemy = null;
        _aim = default;
    }

    /// <param name="sphere">The sphere around the enemy.</param>
    /// <param name="visiblePoint">A point on the enemy that the gun can hit.</param>
    private AssistedAim AimAt(
        AimingTrigger sphere, float distance, Vector3 visiblePoint, AimAssistSettings settings, in CrosshairView view)
    {
        var isOnEnemy = view.EnemyUnderCrosshair != null;
        var isBesideEnemy = !isOnEnemy && view.PassesThrough(sphere.Centre, sphere.GetRadius(distance, ownVehicle.Stats.ViewRange));
        // The gun aims at exactly the spot under the crosshair, unless only the camera can see that spot.
        var gunTarget = isOnEnemy && rays.IsEnemyTowards(view.AimPoint) ? view.AimPoint : visiblePoint;
        var flightSeconds = distance / ownVehicle.Weapons.ShellSpeed;
        var leadOffset = settings.LeadsTargets ? sphere.Velocity.Value * flightSeconds : default;
        var isFast = sphere.Velocity.Kmh > settings.MinLeadMarkerKmh;
        var isMarkerOutsideEnemy = leadOffset.Length() > sphere.Size / 2; // if not, the marker would only cover the enemy
        var hasLeadMarker = settings.ShowsLeadMarker && isFast && isMarkerOutsideEnemy;
        Vector3? target = isOnEnemy || isBesideEnemy ? gunTarget + leadOffset : null;
        return new(target, leadOffset, hasLeadMarker, isBesideEnemy);
    }

    private void ShowMarkers(GameHudController hud, AssistedAimingController controller, in CrosshairView view)
    {
        if (_followedEnemy != null && _aim.HasLeadMarker)
        {
            var centre = _followedEnemy.LockPosition;
            var isBarrelAligned = AimedTarget != null;
            hud.AimMarkers.LeadMarker.Show(centre, centre + _aim.LeadOffset, controller.Settings.LeadMarkerSize, isBarrelAligned);
        }
        if (controller.Settings.MarksEnemies) _markers.Update(hud, controller, view, _aim);
    }

    private bool IsBarrelPointingAt(Vector3 target) =>
        ownVehicle.Joints.Barrel is { } barrel
        && Rotations.DegreesBetween(barrel.Forward, target - barrel.Position) < BarrelToleranceDegrees;
}

/// <summary>Where aim assist lets the player's gun aim in one frame, in order to hit an enemy near the crosshair.</summary>
/// <param name="Target">The point at which the gun should aim, or null if the crosshair is too far from the enemy.</param>
/// <param name="LeadOffset">How far the enemy will have moved when a shell arrives.</param>
/// <param name="HasLeadMarker">Whether the lead marker is shown. It only appears if the enemy moves fast enough.</param>
/// <param name="IsBesideEnemy">Whether the crosshair is beside the enemy, but close enough for aim assist.</param>
public readonly record struct AssistedAim(Vector3? Target, Vector3 LeadOffset, bool HasLeadMarker, bool IsBesideEnemy);
