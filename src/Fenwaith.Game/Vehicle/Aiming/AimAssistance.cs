namespace Fenwaith.Game;

/// <summary>
/// Aim assist for the player's gun. While the crosshair is close to a visible enemy, the gun follows that enemy and leads its movement.
/// Shots are only corrected if the barrel is within two degrees of the target. Otherwise shells would visibly leave the barrel at an angle.
/// </summary>
public sealed class AimAssistance(VehicleController own)
{
    /// <summary>Largest angle between barrel and target, in degrees, at which a shot goes exactly to the target.</summary>
    private const float BarrelTolerance = 2;

    /// <summary>Heights at which the gun may aim at an enemy, as multiples of the height of its lock point.</summary>
    private const float Middle = 1, Top = 1.6f;

    /// <summary>Seconds between two line-of-sight checks.</summary>
    private const float SecondsBetweenChecks = 0.05f;

    private VehicleController? _enemy, _checkedEnemy;
    private float? _visibleHeight;
    private double _nextCheckAt;

    /// <summary>Where the gun should point. Null while aim assist isn't helping.</summary>
    public Vector3? Target { get; private set; }

    /// <summary><see cref="Target"/> once the barrel points at it, or null until then.</summary>
    public Vector3? ReachedTarget => Target is { } target && IsBarrelPointingAt(target) ? target : null;

    /// <summary>Whether the enemy moves fast enough for the lead marker to be shown.</summary>
    public bool ShowsLeadMarker { get; private set; }

    /// <summary>Runs aim assist for one frame.</summary>
    /// <param name="enemy">The enemy close to the crosshair, if any.</param>
    /// <param name="isInSight">Whether the crosshair is on the enemy itself. The gun then aims at exactly that spot if it can hit
    /// it.</param>
    /// <returns>Whether the crosshair is beside the enemy, but close enough for aim assist.</returns>
    public bool Update(AssistedAimingController settings, PlayerCamera view, VehicleController? enemy, Vector3 sightPoint, bool isInSight)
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
        var aim = isInSight && own.IsRayCastOnRobot(sightPoint) ? sightPoint : part; // the gun may not be able to hit what the camera sees
        var lead = settings.UseLeadingAiming ? volume.PredictMovement(distance / own.ShellSpeed) : default;
        Target = isHeld ? aim + lead : null;
        volume.SetReachable();
        ShowsLeadMarker = settings.ActiveVisual.UseActiveVisual
            && volume.Speed > settings.MinEnemySpeedToActivateLeadingReticle
            && lead.Length() > volume.Size / 2; // else the marker would only cover the enemy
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
        own.GetJointGunBarrel() is { } gun && Rotations.DegreesBetween(gun.Forward, target - gun.Position) < BarrelTolerance;

    /// <summary>
    /// Finds a point of the enemy that the gun can hit: its centre, or its top if the centre is behind cover. The result is cached for a
    /// moment, because this takes raycasts.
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
            return own.IsRayCastOnRobot(At(Top)) ? Top : null;
        }

        Vector3 At(float height)
        {
            if (enemy.TargetLockPoint is not { } middle) return enemy.LockPosition;
            return enemy.Node.ToWorld(middle.LocalPosition * height);
        }
    }

    /// <summary>
    /// Whether the line of sight passes through the sphere. The line continues beyond the sight point, because aim assist should still help
    /// when the crosshair is on the ground in front of the enemy.
    /// </summary>
    private static bool IsViewRayInSphere(Vector3 eye, Vector3 sightPoint, Vector3 middle, float radius)
    {
        var way = Vector3.Normalize(sightPoint - eye);
        return Vector3.DistanceSquared(eye + way * Vector3.Dot(middle - eye, way), middle) < radius * radius;
    }
}
