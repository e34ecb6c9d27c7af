namespace Fenwaith.Game;

/// <summary>
/// Decides where a weapon's shots go: to where the gun points, ahead of a moving enemy, or beside the target if a bot is meant to miss.
/// </summary>
public sealed class ShotAim(Weapon weapon)
{
    private const float InaccuracyFactor = 0.025f;

    /// <summary>Inaccuracy of a shot with the closed reticle, as a fraction of that with the open one.</summary>
    private const float MinInaccuracy = 0.07f;

    /// <summary>Converts the size of the reticle on the screen to metres of dispersion per metre of distance.</summary>
    private const float DispersionFactor = 0.001f;

    /// <summary>The value of <see cref="DispersionFactor"/> in the sniper view.</summary>
    private const float SniperDispersionFactor = 0.00022f;

    /// <summary>Bots with a higher scattering than this are meant to miss.</summary>
    private const float MaxAccurateScatter = 3;
    private const float MinMissDistance = 4, MaxMissDistance = 15, KmhToMetresPerSecond = 0.2777778f;

    /// <summary>Distance to the point at which the last shot was aimed, in metres.</summary>
    private float _targetDistance;

    /// <summary>Whether aim assist turns the player's camera, and the reticle is on an enemy.</summary>
    private bool IsAssisted(VehicleController vehicle) =>
        weapon.Reticle is { IsOnEnemy: true } && vehicle.gameManager?.playerCamera is { Targets.IsAutoAimActive: true };

    /// <summary>Aims the next shot.</summary>
    /// <returns>False if the gun points at the open sky.</returns>
    public bool TryAim(VehicleController vehicle, out Vector3 target)
    {
        target = default;
        if (vehicle.Joints.Barrel is not { } gun) return false;
        if (vehicle.PlayerAim.Assist.AimedTarget is { } assistedTarget)
        {
            target = assistedTarget;
            _targetDistance = Vector3.Distance(gun.Position, assistedTarget);
            return true;
        }
        var layers = vehicle.AimRays.LayerMask;
        // When a bot drives downhill, the line from its gun can pass through its own hull.
        var isHit = Rays.Raycast(gun.Position, gun.Forward, AimRays.MaxDistance, layers, out var hit, ignoredBody: vehicle.rigidbody);
        if (!isHit) return false;
        target = hit.Point;
        _targetDistance = hit.Distance;
        if (vehicle.IsAI && vehicle.aiController?.Vision.Accuracy.ChooseShotDeviation() > MaxAccurateScatter)
        {
            var missPoint = Horizontal.ChoosePointAround(target, MinMissDistance, MaxMissDistance);
            if (Vector3.Dot(missPoint - gun.Position, gun.Forward) > 0) target = missPoint; // shells can't fly backwards
        }
        if (IsAssisted(vehicle) && vehicle.gameManager?.playerCamera?.Targets.AutoAimEnemy is { } enemy)
            target = GetContactPosition(target, enemy);
        return true;
    }

    /// <summary>
    /// Calculates the random deviation of the player's next shot. It grows with the distance and with the size of the reticle, and upgrades
    /// reduce it. With aim assist, the shot stays inside the reticle.
    /// </summary>
    public Vector3 GetRandomDispersion(VehicleController vehicle)
    {
        var settings = weapon.stretchingReticleSettings;
        var sizeFactor = settings.maxDimension;
        if (vehicle.PlayerAim.Assist.AimedTarget != null && weapon.Reticle is { } reticle)
        {
            var metresPerUnit = reticle.IsZoomed ? SniperDispersionFactor : DispersionFactor;
            var radius = reticle.HitAreaWidth / 2 * metresPerUnit * _targetDistance * reticle.Spread.Value * sizeFactor;
            return GetRandomPointInSphere() * radius;
        }
        var reticleSize = weapon.Reticle?.Spread.Value ?? 0;
        var dispersion = settings.shellDispersion * sizeFactor;
        if (IsAssisted(vehicle)) dispersion *= vehicle.PlayerAim.Assist.DispersionFactor;
        var inaccuracy = MinInaccuracy + reticleSize * (1 - MinInaccuracy);
        return GetRandomPointInSphere() * _targetDistance * dispersion * InaccuracyFactor * inaccuracy;
    }

    /// <summary>
    /// Predicts where a moving enemy will be when the shell arrives. Half of the shots, chosen at random, ignore the movement.
    /// </summary>
    private Vector3 GetContactPosition(Vector3 hitPoint, VehicleController enemy)
    {
        if (enemy.CurrentSpeed == 0 || Dice.NextInteger(0, 2) == 1) return hitPoint;
        var leadDistance = _targetDistance / weapon.shellSpeed * enemy.CurrentSpeedOriginal * KmhToMetresPerSecond;
        return hitPoint + enemy.Node.Forward * leadDistance;
    }

    private static Vector3 GetRandomPointInSphere()
    {
        Vector3 point;
        do point = Dice.NextVector3(-1, 1);
        while (point.LengthSquared() > 1);
        return point;
    }
}
