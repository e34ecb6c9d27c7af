namespace Fenwaith.Game;

/// <summary>
/// Helps the player's own gun: while his sight is close to an enemy in view, the gun follows that enemy, and ahead of him as far as he
/// drives until a shell is there. Shells leave at most two degrees beside the barrel, so no shot looks bent.
/// </summary>
public sealed class AimAssistance(VehicleController own)
{
    /// <summary>Degrees between the barrel and where it shall point, within which a shot goes exactly there.</summary>
    private const float BarrelTolerance = 2;

    /// <summary>Where a vehicle is aimed at, in heights of its middle.</summary>
    private const float Middle = 1, Top = 1.6f;

    /// <summary>Seconds.</summary>
    private const float LooksEvery = 0.05f;

    private VehicleController? _enemy, _looked;
    private float? _freeHeight;
    private double _looksAgainAt;

    /// <summary>Where the gun shall point while it is helped.</summary>
    public Vector3? Target { get; private set; }

    /// <summary>The same, once the barrel has followed.</summary>
    public Vector3? ReachedTarget => Target is { } target && BarrelPointsTo(target) ? target : null;

    /// <summary>The enemy drives, so a sign stands where a shell meets him.</summary>
    public bool ShowsLead { get; private set; }

    /// <summary>One frame of help.</summary>
    /// <param name="enemy">Near the sight, if there is one.</param>
    /// <param name="isInSight">The sight rests on his armour: the player means just that place.</param>
    /// <returns>Whether the sight is beside him, but near enough.</returns>
    public bool Work(AssistedAimingController settings, PlayerCamera view, VehicleController? enemy, Vector3 sightPoint, bool isInSight)
    {
        var distance = enemy == null ? 0 : Vector3.Distance(own.Node.Position, enemy.LockPosition);
        if (enemy == null || distance < settings.HelpsFrom || FreePart(enemy) is not { } part)
        {
            Stop(view);
            return false;
        }
        var volume = enemy.SetAssistetTrigger(settings);
        volume.Watch(isNew: enemy != _enemy);
        _enemy = enemy;
        view.SelectedAssistedAimTank = enemy;
        var radius = volume.Radius(distance, own.viewRange);
        var isHeld = isInSight || IsNear(view.Node.Position, sightPoint, volume.Middle, radius);
        var aim = isInSight && own.IsRayCastOnRobot(sightPoint) ? sightPoint : part; // the eye is higher than the gun
        var lead = settings.UseLeadingAiming ? volume.WayWithin(distance / own.ShellSpeed) : default;
        Target = isHeld ? aim + lead : null;
        volume.SetReachable();
        ShowsLead = settings.ActiveVisual.UseActiveVisual
            && volume.Speed > settings.MinEnemySpeedToActivateLeadingReticle
            && lead.Length() > volume.Size / 2; // else it would only cover him
        if (ShowsLead) ShowLead(volume.Middle, lead, settings.ActiveVisual.MinSpriteSize);
        return isHeld && !isInSight;
    }

    public void Stop(PlayerCamera view)
    {
        _enemy = null;
        Target = null;
        ShowsLead = false;
        view.SelectedAssistedAimTank = null;
    }

    private void ShowLead(Vector3 middle, Vector3 lead, float size)
    {
        var sign = GameGuiManager.Instance?.gameHudController.assistedActiveAiming;
        sign?.Activate(middle, middle + lead, size, isLeading: ReachedTarget != null);
    }

    private bool BarrelPointsTo(Vector3 target) =>
        own.GetJointGunBarrel() is { } gun && Turns.Degrees(gun.Forward, target - gun.Position) < BarrelTolerance;

    /// <summary>
    /// What the gun can hit of him: his middle, or what shows over his cover. Looks cost rays, so each counts for a moment.
    /// </summary>
    private Vector3? FreePart(VehicleController enemy)
    {
        if (enemy != _looked || Clock.Now >= _looksAgainAt)
        {
            _looked = enemy;
            _looksAgainAt = Clock.Now + LooksEvery;
            _freeHeight = FreeHeight();
        }
        return _freeHeight is { } height ? At(height) : null;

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

    /// <summary>Whether the line of sight leads through the ball. The ground before an enemy ends it, but not the help.</summary>
    private static bool IsNear(Vector3 eye, Vector3 sightPoint, Vector3 middle, float radius)
    {
        var way = Vector3.Normalize(sightPoint - eye);
        return Vector3.DistanceSquared(eye + way * Vector3.Dot(middle - eye, way), middle) < radius * radius;
    }
}
