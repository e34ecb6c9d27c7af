namespace Fenwaith.Game;

/// <summary>
/// Decides where a vehicle's shots go: to where the gun points, ahead of a moving enemy, or beside the target if a bot is meant to miss. In
/// some battles, aim assist turns the player's gun to an enemy, and in the others the camera.
/// </summary>
internal sealed class ShotAim(VehicleController vehicle, Weapon weapon)
{
    private AimAssist Assist => vehicle.Aiming.Player.Assist;

    /// <summary>Whether aim assist keeps the player's camera on an enemy. Always false in battles where it turns the gun instead.</summary>
    private bool IsCameraAssisted => weapon.Reticle is { IsOnEnemy: true } && Assist.IsTurningCamera;

    /// <returns>False if the gun points at the open sky, or if the vehicle has no gun.</returns>
    public bool TryAim(out ShotTarget target)
    {
        target = default;
        if (vehicle.Joints.Barrel is not { } gun) return false;
        if (Assist.AimedTarget is { } assistedPoint)
        {
            target = new(assistedPoint, Vector3.Distance(gun.Position, assistedPoint));
            return true;
        }
        // The ray ignores the own vehicle, because it passes through the hull when a bot drives downhill.
        var layers = vehicle.Aiming.Rays.LayerMask;
        var ownBody = vehicle.rigidbody;
        var isHit = Rays.Raycast(gun.Position, gun.Forward, AimRays.MaxDistance, layers, out var hit, ignoredBody: ownBody);
        if (!isHit) return false;
        var point = hit.Point;
        if (vehicle.IsLocalBot && vehicle.BotParts.Driver is { } bot)
            point = bot.Vision.Accuracy.ChooseHitPoint(gun, point);
        if (IsCameraAssisted) point = LeadEnemy(point, hit.Distance);
        target = new(point, hit.Distance);
        return true;
    }

    /// <param name="distance">Distance to the target in metres.</param>
    public Vector3 ChooseDispersion(float distance)
    {
        var settings = weapon.ReticleSettings;
        if (Assist.AimedTarget != null && weapon.Reticle is { } reticle)
            return ShotDispersion.ChooseInside(reticle, distance, settings.maxDimension);
        var dispersion = settings.ShellDispersion * settings.maxDimension;
        if (IsCameraAssisted) dispersion *= Assist.DispersionFactor;
        return ShotDispersion.Choose(distance, dispersion, reticleSize: weapon.Reticle?.Spread.Value ?? 0);
    }

    /// <summary>Aims where the enemy that aim assist follows will be when the shell arrives, but only with half of the shots.</summary>
    private Vector3 LeadEnemy(Vector3 aimedPoint, float distance)
    {
        if (vehicle.Battle?.playerCamera?.Targets.CameraAssistEnemy is not { } enemy || enemy.CurrentSpeed == 0)
            return aimedPoint;
        var ignoresMovement = Dice.NextInteger(0, 2) == 1;
        if (ignoresMovement) return aimedPoint;
        var flightSeconds = distance / weapon.ShellSpeed;
        var leadDistance = flightSeconds * GetLeadSpeed(enemy) * RobotMotion.MetresPerSecondPerKmh;
        return aimedPoint + enemy.Node.Forward * leadDistance;
    }

    /// <summary>Speed in km/h with which shots lead a vehicle: the true one at top speed, and less for slower vehicles.</summary>
    public static int GetLeadSpeed(VehicleController vehicle) =>
        (int)(vehicle.CurrentSpeedSquare / Math.Max(vehicle.Stats.MaxSpeed, 1));
}
