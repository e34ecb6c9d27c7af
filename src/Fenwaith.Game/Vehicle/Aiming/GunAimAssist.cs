namespace Fenwaith.Game;

/// <summary>
/// Aim assist for battles with an <see cref="AssistedAimingController"/>. While the crosshair is close to a visible enemy, the player's gun
/// follows that enemy and leads its movement, and the camera follows slowly. The player can also lock on to an enemy, to keep aim assist on
/// it.
/// </summary>
public sealed class GunAimAssist(VehicleController ownVehicle, AimRays rays)
{
    private const float BarrelToleranceDegrees = 2; // at a larger angle, shells would visibly leave the barrel askew

    private readonly VisiblePointFinder _visiblePointFinder = new(ownVehicle);
    private readonly EnemyMarkers _markers = new(ownVehicle, rays);

    private VehicleController? _followedEnemy; // null while aim assist has no target
    private AssistedAim _aim;

    /// <summary>The point at which the gun should aim, or null while aim assist has no target.</summary>
    public Vector3? Target => _aim.Target;

    /// <summary>The <see cref="Target"/>, or null if the barrel doesn't point at it yet.</summary>
    public Vector3? AimedTarget => _aim.Target is { } target && IsBarrelPointingAt(target) ? target : null;

    private float MaxAngle => ownVehicle.PlayerAim.Assist.MaxAngle;

    /// <param name="hud">Shows markers on enemies. Null in scenes without a battle screen.</param>
    /// <param name="isEnabled">Whether the player has switched aim assist on. If not, enemies are only marked.</param>
    public void Update(AssistedAimingController settings, GameHudController? hud, in CrosshairView view,
        bool isEnabled, VehicleController? enemyUnderCrosshair)
    {
        ReleaseLostLock(settings.StaticVisual, view.Camera.Targets);
        var isLocked = settings.StaticVisual.IsLocked;
        var selectedEnemy = isLocked ? view.Camera.Targets.NearestEnemy : enemyUnderCrosshair ?? view.FindNearestEnemy(out _);
        if (!isLocked) OfferLock(settings.StaticVisual, view, selectedEnemy, isUnderCrosshair: selectedEnemy == enemyUnderCrosshair);

        var isAimedAt = enemyUnderCrosshair == null ? view.IsWithinAngle(selectedEnemy, MaxAngle) : enemyUnderCrosshair == selectedEnemy;
        if (isEnabled && isAimedAt && selectedEnemy != null)
            FollowEnemy(settings, view, selectedEnemy, isCrosshairOnEnemy: enemyUnderCrosshair != null);
        else StopFollowing();

        view.Camera.Targets.AssistedEnemy = _followedEnemy;
        if (hud != null) ShowMarkers(hud, settings, view);
        if (_followedEnemy != null && _aim.IsBesideEnemy && settings.MoveStretchingReticleToRotobotCenter)
            TurnCamera(view, _followedEnemy, settings.StretchingReticleSpeed);
    }

    /// <summary>Ends the player's lock if the enemy is destroyed, hidden or gone.</summary>
    private static void ReleaseLostLock(StaticAssistedAimingVisual visual, AimTargets targets) =>
        visual.IsLocked &= targets.NearestEnemy is { IsDestroyed: false, IsCulled: false, IsGone: false };

    /// <summary>Lets the player lock on to an enemy that is under the crosshair or close enough to it.</summary>
    private void OfferLock(StaticAssistedAimingVisual visual, in CrosshairView view, VehicleController? enemy, bool isUnderCrosshair)
    {
        var maxAngle = visual.UseLockOnStyle ? EnemyMarkers.MaxAngle : MaxAngle;
        view.Camera.Targets.NearestEnemy = isUnderCrosshair || view.IsWithinAngle(enemy, maxAngle) ? enemy : null;
    }

    /// <summary>Aims at an enemy close to the crosshair, unless the gun can't hit it.</summary>
    private void FollowEnemy(AssistedAimingController settings, in CrosshairView view, VehicleController enemy, bool isCrosshairOnEnemy)
    {
        var distance = Vector3.Distance(ownVehicle.Node.Position, enemy.LockPosition);
        if (distance < settings.MinAssistDistance || _visiblePointFinder.FindPointOn(enemy) is not { } visiblePoint)
        {
            StopFollowing();
            return;
        }
        var trigger = enemy.GetOrCreateAimingTrigger(settings);
        trigger.Velocity.Update(trigger.Centre, isNewTarget: enemy != _followedEnemy);
        trigger.MarkReachable();
        _followedEnemy = enemy;
        _aim = AssistedAim.Calculate(settings, ownVehicle, view, trigger, distance, visiblePoint, isCrosshairOnEnemy);
    }

    private void StopFollowing()
    {
        _followedEnemy = null;
        _aim = default;
    }

    private void ShowMarkers(GameHudController hud, AssistedAimingController settings, in CrosshairView view)
    {
        if (_followedEnemy != null && _aim.HasLeadMarker)
        {
            var (centre, size) = (_followedEnemy.LockPosition, settings.ActiveVisual.MinSpriteSize);
            hud.AimMarkers.LeadMarker.Show(centre, centre + _aim.LeadOffset, size, isAimed: AimedTarget != null);
        }
        if (settings.StaticVisual.UseStaticVisual) _markers.Update(hud, settings, view, _aim);
    }

    private static void TurnCamera(in CrosshairView view, VehicleController enemy, float speed)
    {
        var rotation = view.GetCameraRotationTo(enemy, speed);
        view.Camera.Turn(rotation.X, rotation.Y);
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
public readonly record struct AssistedAim(Vector3? Target, Vector3 LeadOffset, bool HasLeadMarker, bool IsBesideEnemy)
{
    /// <param name="isCrosshairOnEnemy">Whether the crosshair is on the enemy itself. The gun then aims at exactly that spot, if it can hit
    /// it.</param>
    public static AssistedAim Calculate(AssistedAimingController settings, VehicleController ownVehicle, in CrosshairView view,
        AimingTrigger enemy, float distance, Vector3 visiblePoint, bool isCrosshairOnEnemy)
    {
        var isAssisted = isCrosshairOnEnemy || view.PassesThrough(enemy.Centre, enemy.Radius(distance, ownVehicle.Stats.ViewRange));
        // The camera may see a spot that the gun can't hit.
        var gunTarget = isCrosshairOnEnemy && ownVehicle.AimRays.IsEnemyTowards(view.AimPoint) ? view.AimPoint : visiblePoint;
        var leadOffset = settings.UseLeadingAiming ? enemy.Velocity.Value * (distance / ownVehicle.Weapons.ShellSpeed) : default;
        var hasLeadMarker = settings.ActiveVisual.UseActiveVisual
            && enemy.Velocity.Kmh > settings.MinEnemySpeedToActivateLeadingReticle
            && leadOffset.Length() > enemy.Size / 2; // a marker closer than this would only cover the enemy
        return new(isAssisted ? gunTarget + leadOffset : null, leadOffset, hasLeadMarker, isAssisted && !isCrosshairOnEnemy);
    }
}
