namespace Fenwaith.Game;

/// <summary>
/// Aim assist for the player's gun. While the crosshair is close to a visible enemy, the gun follows that enemy and leads its movement.
/// Shots are only corrected if the barrel is within two degrees of the target. Otherwise shells would visibly leave the barrel at an angle.
/// </summary>
public sealed class AimAssistance(VehicleController own)
{
    /// <summary>Largest angle between barrel and target, in degrees, at which a shot goes exactly to the target.</summary>
    private const float BarrelTolerance = 2;

    /// <summary>Height of an enemy's centre, as a multiple of the height of its lock point.</summary>
    private const float Middle = 1;

    /// <summary>Height of an enemy's top, as a multiple of the height of its lock point.</summary>
    private const float TopHeight = 1.6f;

    /// <summary>Seconds between two line-of-sight checks.</summary>
    private const float SecondsBetweenChecks = 0.05f;

    private VehicleController? _enemy, _checkedEnemy;
    private float? _visibleHeight;
    private double _nextCheckAt;

    /// <summary>The point at which the gun should aim, or null while aim assist has no target.</summary>
    public Vector3? Target { get; private set; }

    /// <summary>The <see cref="Target"/> if the barrel already points at it, otherwise null.</summary>
    public Vector3? ReachedTarget => Target is { } target && IsBarrelPointingAt(target) ? target : null;

    /// <summary>Whether the lead marker is shown. It only appears if the enemy moves fast enough.</summary>
    public bool ShowsLeadMarker { get; private set; }

    /// <summary>Runs aim assist for one frame.</summary>
    /// <param name="enemy">The enemy close to the crosshair, if any.</param>
    /// <param name="isInSight">Whether the crosshair is on the enemy itself. The gun then aims at exactly that spot, if it can hit
    /// it.</param>
    /// <returns>Whether the crosshair is beside the enemy, but close enough for aim assist.</returns>
    public bool Update(
        AssistedAimingController settings, PlayerCamera view, VehicleController? enemy, Vector3 sightPoint, bool isInSight)
    {
        var distance = enemy == null ? 0 : Vector3.Distance(own.Node.Position, enemy.LockPosition);
        if (enemy == null || distance < settings.MinAssistDistance || FindVisiblePart(enemy) is not { } part)
        {
            Stop(view);
            return false;
        }
        var volume = enemy.SetAssistetTrigger(settings);
        volume.MeasureVelocity(isNew: enemy != _enemy);
        _enemy = enemy;
        view.SelectedAssistedAimTank = enemy;
        var radius = volume.Radius(distance, own.viewRange);
        var isHeld = isInSight || IsViewRayInSphere(view.Node.Position, sightPoint, volume.Centre, radius);
        // The gun may not be able to hit what the camera sees.
        var aim = isInSight && own.IsRayCastOnRobot(sightPoint) ? sightPoint : part;
        var lead = settings.UseLeadingAiming ? volume.PredictMovement(distance / own.ShellSpeed) : default;
        Target = isHeld ? aim + lead : null;
        volume.SetReachable();
        ShowsLeadMarker = settings.ActiveVisual.UseActiveVisual
            && volume.Speed > settings.MinEnemySpeedToActivateLeadingReticle
            && lead.Length() > volume.Size / 2; // a marker closer than this would only cover the enemy
        if (ShowsLeadMarker) ShowLeadMarker(volume.Centre, lead, settings.ActiveVisual.MinSpriteSize);
        return isHeld && !isInSight;
    }

    public void Stop(PlayerCamera view)
    {
        _enemy = null;
        Target = null;
        ShowsLeadMarker = false;
        view.SelectedAssistedAimTank = null;
    }

    private void ShowLeadMarker(Vector3 middle, Vector3 lead, float size)
    {
        var sign = GameGuiManager.Instance?.gameHudController.assistedActiveAiming;
        sign?.Activate(middle, middle + lead, size, isLeading: ReachedTarget != null);
    }

    private bool IsBarrelPointingAt(Vector3 target) =>
        own.GetJointGunBarrel() is { } gun
        && Rotations.DegreesBetween(gun.Forward, target - gun.Position) < BarrelTolerance;

    /// <summary>
    /// Finds a point of the enemy that the gun can hit: its centre, or its top if the centre is behind cover. The result is cached for a
    /// moment, because raycasts are expensive.
    /// </summary>
    private Vector3? FindVisiblePart(VehicleController enemy)
    {
        if (enemy != _checkedEnemy || Clock.Now >= _nextCheckAt)
        {
            _checkedEnemy = enemy;
            _nextCheckAt = Clock.Now + SecondsBetweenChecks;
            _visibleHeight = FreeHeight();
        }
        return _visibleHeight is { } height ? At(height) : null;

        float? FreeHeight()
        {
            if (own.IsRayCastOnRobot(At(Middle))) return Middle;
            return own.IsRayCastOnRobot(At(TopHeight)) ? TopHeight : null;
        }

        Vector3 At(float height)
        {
            if (enemy.TargetLockPoint is not { } middle) return enemy.LockPosition;
            return enemy.Node.ToWorld(middle.LocalPosition * height);
        }
    }

    /// <summary>
    /// Whether the ray from the camera through the aim point passes through the sphere. The ray continues beyond the aim point, because aim
    /// assist should still work while the crosshair is on the ground in front of the enemy.
    /// </summary>
    private static bool IsViewRayInSphere(Vector3 eye, Vector3 sightPoint, Vector3 middle, float radius)
    {
        var way = Vector3.Normalize(sightPoint - eye);
        var closestPoint = eye + way * Vector3.Dot(middle - eye, way);
        return Vector3.DistanceSquared(closestPoint, middle) < radius * radius;
    }
}
