namespace Fenwaith.Game;

/// <summary>
/// Aim assist for the player's gun. While the crosshair is close to a visible enemy, the gun follows that enemy and leads its movement.
/// Shots are only corrected if the barrel is within two degrees of the target. Otherwise shells would visibly leave the barrel at an angle.
/// </summary>
public sealed class AimAssistance(VehicleController ownVehicle)
{
    /// <summary>Largest angle between barrel and target, in degrees, at which a shot goes exactly to the target.</summary>
    private const float BarrelToleranceDegrees = 2;

    /// <summary>Height of an enemy's centre, as a multiple of the height of its lock point.</summary>
    private const float CentreHeightFactor = 1;

    /// <summary>Height of the top of an enemy, as a multiple of the height of its lock point.</summary>
    private const float TopHeightFactor = 1.6f;

    /// <summary>Seconds between two line-of-sight checks.</summary>
    private const float SecondsBetweenChecks = 0.05f;

    private VehicleController? _enemy, _checkedEnemy;
    private float? _visibleHeight;
    private double _nextCheckTime;

    /// <summary>The point at which the gun should aim, or null while aim assist has no target.</summary>
    public Vector3? Target { get; private set; }

    /// <summary>The <see cref="Target"/>, or null if the barrel doesn't point at it yet.</summary>
    public Vector3? AimedTarget => Target is { } target && IsBarrelPointingAt(target) ? target : null;

    /// <summary>Whether the lead marker is shown. It only appears if the enemy moves fast enough.</summary>
    public bool IsLeadMarkerVisible { get; private set; }

    /// <summary>Runs aim assist for one frame.</summary>
    /// <param name="enemy">The enemy close to the crosshair, if any.</param>
    /// <param name="isCrosshairOnEnemy">Whether the crosshair is on the enemy itself. The gun then aims at exactly that spot, if it can hit
    /// it.</param>
    /// <returns>Whether the crosshair is beside the enemy, but close enough for aim assist.</returns>
    public bool Update(
        AssistedAimingController settings, PlayerCamera camera, VehicleController? enemy, Vector3 aimPoint, bool isCrosshairOnEnemy)
    {
        var distance = enemy == null ? 0 : Vector3.Distance(ownVehicle.Node.Position, enemy.LockPosition);
        if (enemy == null || distance < settings.MinAssistDistance || FindVisiblePoint(enemy) is not { } visiblePoint)
        {
            Stop(camera);
            return false;
        }
        var trigger = enemy.SetAssistetTrigger(settings);
        trigger.MeasureVelocity(isNewTarget: enemy != _enemy);
        _enemy = enemy;
        camera.SelectedAssistedAimTank = enemy;
        var radius = trigger.Radius(distance, ownVehicle.viewRange);
        var isAssisted = isCrosshairOnEnemy || IsSphereOnViewRay(camera.Node.Position, aimPoint, trigger.Centre, radius);
        // The camera may see a spot that the gun can't hit.
        var gunTarget = isCrosshairOnEnemy && ownVehicle.IsRayCastOnRobot(aimPoint) ? aimPoint : visiblePoint;
        var leadOffset = settings.UseLeadingAiming ? trigger.PredictMovement(distance / ownVehicle.ShellSpeed) : default;
        Target = isAssisted ? gunTarget + leadOffset : null;
        trigger.MarkReachable();
        IsLeadMarkerVisible = settings.ActiveVisual.UseActiveVisual
            && trigger.Speed > settings.MinEnemySpeedToActivateLeadingReticle
            && leadOffset.Length() > trigger.Size / 2; // a marker closer than this would only cover the enemy
        if (IsLeadMarkerVisible) ShowLeadMarker(trigger.Centre, leadOffset, settings.ActiveVisual.MinSpriteSize);
        return isAssisted && !isCrosshairOnEnemy;
    }

    public void Stop(PlayerCamera camera)
    {
        _enemy = null;
        Target = null;
        IsLeadMarkerVisible = false;
        camera.SelectedAssistedAimTank = null;
    }

    private void ShowLeadMarker(Vector3 centre, Vector3 leadOffset, float size)
    {
        var marker = GameGuiManager.Instance?.gameHudController.assistedActiveAiming;
        marker?.Activate(centre, centre + leadOffset, size, isAimed: AimedTarget != null);
    }

    private bool IsBarrelPointingAt(Vector3 target) =>
        ownVehicle.GetJointGunBarrel() is { } barrel
        && Rotations.DegreesBetween(barrel.Forward, target - barrel.Position) < BarrelToleranceDegrees;

    /// <summary>
    /// Finds a point on the enemy that the gun can hit: the centre or, if that is behind cover, the top. The result is cached for a moment,
    /// because raycasts are expensive.
    /// </summary>
    private Vector3? FindVisiblePoint(VehicleController enemy)
    {
        if (enemy != _checkedEnemy || Clock.Now >= _nextCheckTime)
        {
            _checkedEnemy = enemy;
            _nextCheckTime = Clock.Now + SecondsBetweenChecks;
            _visibleHeight = FindVisibleHeight();
        }
        return _visibleHeight is { } height ? GetPointAt(height) : null;

        float? FindVisibleHeight()
        {
            if (ownVehicle.IsRayCastOnRobot(GetPointAt(CentreHeightFactor))) return CentreHeightFactor;
            return ownVehicle.IsRayCastOnRobot(GetPointAt(TopHeightFactor)) ? TopHeightFactor : null;
        }

        Vector3 GetPointAt(float height)
        {
            if (enemy.TargetLockPoint is not { } lockPoint) return enemy.LockPosition;
            return enemy.Node.ToWorld(lockPoint.LocalPosition * height);
        }
    }

    /// <summary>
    /// Whether the ray from the camera through the aim point passes through the sphere, even beyond the aim point. Aim assist should still
    /// work while the crosshair is on the ground in front of the enemy.
    /// </summary>
    private static bool IsSphereOnViewRay(Vector3 cameraPosition, Vector3 aimPoint, Vector3 centre, float radius)
    {
        var direction = Vector3.Normalize(aimPoint - cameraPosition);
        var closestPoint = cameraPosition + direction * Vector3.Dot(centre - cameraPosition, direction);
        return Vector3.DistanceSquared(closestPoint, centre) < radius * radius;
    }
}
