namespace Fenwaith.Game;

/// <summary>
/// Aim assist for the player's gun. While the crosshair is close to a visible enemy, the gun follows that enemy and aims ahead of its
/// movement. Shells leave the barrel at an angle of two degrees at most, so that no shot looks bent.
/// </summary>
public sealed class AimAssistance(VehicleController own)
{
    /// <summary>Degrees between the barrel and the target within which a shot goes exactly to the target.</summary>
    private const float BarrelTolerance = 2;

    /// <summary>Points of the enemy to aim at, as multiples of the height of its centre.</summary>
    private const float Middle = 1, Top = 1.6f;

    /// <summary>Seconds between two line-of-sight checks.</summary>
    private const float SecondsBetweenChecks = 0.05f;

    private VehicleController? _enemy, _checkedEnemy;
    private float? _visibleHeight;
    private double _nextCheckAt;

    /// <summary>Where the gun should point. Null if aim assist doesn't help at the moment.</summary>
    public Vector3? Target { get; private set; }

    /// <summary>The same point once the barrel has turned to it, null until then.</summary>
    public Vector3? ReachedTarget => Target is { } target && IsBarrelPointingAt(target) ? target : null;

    /// <summary>Whether the enemy moves so fast that a marker shows where a shell would hit it.</summary>
    public bool ShowsLeadMarker { get; private set; }

    /// <summary>Runs aim assist for one frame.</summary>
    /// <param name="enemy">The enemy close to the crosshair, if any.</param>
    /// <param name="isInSight">Whether the crosshair is on the enemy itself. The player then means exactly that spot.</param>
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
        var aim = isInSight && own.IsRayCastOnRobot(sightPoint) ? sightPoint : part; // the camera sees more than the gun can hit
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
    /// The part of the enemy that the gun can hit: its centre, or what shows above its cover. This takes raycasts, so the result is reused
    /// for a moment.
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
    /// Whether the line of sight passes through the sphere. It is extended beyond the sight point, because aim assist should still help
    /// when the crosshair is on the ground in front of the enemy.
    /// </summary>
    private static bool IsViewRayInSphere(Vector3 eye, Vector3 sightPoint, Vector3 middle, float radius)
    {
        var way = Vector3.Normalize(sightPoint - eye);
        return Vector3.DistanceSquared(eye + way * Vector3.Dot(middle - eye, way), middle) < radius * radius;
    }
}
