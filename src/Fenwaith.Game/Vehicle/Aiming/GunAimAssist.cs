namespace Fenwaith.Game;

/// <summary>
/// Aim assist for battles with an <see cref="AssistedAimingController"/>. While the crosshair is close to a visible enemy, the player's gun
/// follows that enemy and leads its movement, and the camera follows slowly.
/// </summary>
public sealed class GunAimAssist(VehicleController ownVehicle, AimRays rays)
{
    /// <summary>
    /// Largest angle between barrel and target, in degrees, at which a shot goes exactly to the target. At a larger angle, shells would
    /// visibly leave the barrel at an angle.
    /// </summary>
    private const float BarrelToleranceDegrees = 2;

    private readonly VisiblePointFinder _visiblePointFinder = new(ownVehicle);
    private readonly EnemyMarkers _markers = new(ownVehicle, rays);
    private VehicleController? _followedEnemy;
    private AssistedAim _aim;

    /// <summary>The point at which the gun should aim, or null while aim assist has no target.</summary>
    public Vector3? Target => _aim.Target;

    /// <summary>The <see cref="Target"/>, or null if the barrel doesn't point at it yet.</summary>
    public Vector3? AimedTarget => _aim.Target is { } target && IsBarrelPointingAt(target) ? target : null;

    private float MaxAngle => ownVehicle.PlayerAim.Assist.MaxAngle;

    /// <summary>Runs aim assist for one frame.</summary>
    /// <param name="hud">Shows markers on enemies. Null in scenes without a battle screen.</param>
    /// <param name="isEnabled">Whether the player has switched aim assist on. If not, enemies are only marked.</param>
    /// <param name="enemyUnderCrosshair">The enemy on which the crosshair is, if any.</param>
    public void Update(AssistedAimingController settings, GameHudController? hud, in CrosshairView view,
        bool isEnabled, VehicleController? enemyUnderCrosshair)
    {
        var enemy = SelectEnemy(settings.StaticVisual, view, enemyUnderCrosshair);
        var isAimedAt = enemyUnderCrosshair == null ? view.IsWithinAngle(enemy, MaxAngle) : enemyUnderCrosshair == enemy;
        FollowEnemy(settings, view, isEnabled && isAimedAt ? enemy : null, isCrosshairOnEnemy: enemyUnderCrosshair != null);
        view.Camera.Targets.AssistedEnemy = _followedEnemy;
        if (hud != null) ShowMarkers(hud, settings, view);
        if (_followedEnemy != null && _aim.IsBesideEnemy && settings.MoveStretchingReticleToRotobotCenter)
            TurnCamera(view, _followedEnemy, settings.StretchingReticleSpeed);
    }

    /// <summary>Selects the enemy that the player has locked on to, or else the one nearest to the crosshair.</summary>
    private VehicleController? SelectEnemy(
        StaticAssistedAimingVisual visual, in CrosshairView view, VehicleController? enemyUnderCrosshair)
    {
        var targets = view.Camera.Targets;
        visual.IsLocked &= targets.NearestEnemy is { IsDestroyed: false, IsCulled: false, IsGone: false };
        if (visual.IsLocked) return targets.NearestEnemy;
        var enemy = enemyUnderCrosshair ?? view.FindNearestVehicle(enemiesOnly: true, out _);
        targets.NearestEnemy = CanLockOnTo(enemy, enemyUnderCrosshair, visual, view) ? enemy : null;
        return enemy;
    }

    /// <summary>Whether the player can lock on to an enemy, because it's under the crosshair or close enough to it.</summary>
    private bool CanLockOnTo(
        VehicleController? enemy, VehicleController? enemyUnderCrosshair, StaticAssistedAimingVisual visual, in CrosshairView view) =>
        enemy == enemyUnderCrosshair || view.IsWithinAngle(enemy, visual.UseLockOnStyle ? EnemyMarkers.MaxAngle : MaxAngle);

    /// <summary>Aims at the enemy close to the crosshair. Without one, or if the gun can't hit it, aim assist has no target.</summary>
    private void FollowEnemy(AssistedAimingController settings, in CrosshairView view, VehicleController? enemy, bool isCrosshairOnEnemy)
    {
        var distance = enemy == null ? 0 : Vector3.Distance(ownVehicle.Node.Position, enemy.LockPosition);
        if (enemy == null || distance < settings.MinAssistDistance || _visiblePointFinder.FindPointOn(enemy) is not { } visiblePoint)
        {
            _followedEnemy = null;
            _aim = default;
            return;
        }
        var trigger = enemy.GetOrCreateAimingTrigger(settings);
        trigger.Velocity.Update(trigger.Centre, isNewTarget: enemy != _followedEnemy);
        trigger.MarkReachable();
        _followedEnemy = enemy;
        _aim = AssistedAim.Calculate(settings, ownVehicle, view, trigger, distance, visiblePoint, isCrosshairOnEnemy);
    }

    private void ShowMarkers(GameHudController hud, AssistedAimingController settings, in CrosshairView view)
    {
        if (_followedEnemy != null && _aim.HasLeadMarker)
        {
            var (centre, size) = (_followedEnemy.LockPosition, settings.ActiveVisual.MinSpriteSize);
            hud.assistedActiveAiming.Show(centre, centre + _aim.LeadOffset, size, isAimed: AimedTarget != null);
        }
        if (settings.StaticVisual.UseStaticVisual) _markers.Update(hud, settings, view, _aim);
    }

    private static void TurnCamera(in CrosshairView view, VehicleController enemy, float speed)
    {
        var rotation = view.GetCameraRotationTo(enemy, speed);
        view.Camera.UpdateCameraPositionByAutoAim(rotation.X, rotation.Y);
    }

    private bool IsBarrelPointingAt(Vector3 target) =>
        ownVehicle.Joints.Barrel is { } barrel
        && Rotations.DegreesBetween(barrel.Forward, target - barrel.Position) < BarrelToleranceDegrees;
}
