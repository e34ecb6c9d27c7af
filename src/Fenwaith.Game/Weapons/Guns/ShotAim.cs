namespace Fenwaith.Game;

/// <summary>
/// Decides where a vehicle's shots go: to where the gun points, ahead of a moving enemy, or beside the target if a bot is meant to miss.
/// </summary>
public sealed class ShotAim(VehicleController vehicle, Weapon weapon)
{
    /// <summary>Bots with a higher scattering than this are meant to miss.</summary>
    private const float MaxAccurateScatter = 3;
    private const float MinMissDistance = 4, MaxMissDistance = 15, KmhToMetresPerSecond = 0.2777778f;

    /// <summary>Whether aim assist turns the player's camera, and the reticle is on an enemy.</summary>
    private bool IsCameraAssisted =>
        weapon.Reticle is { IsOnEnemy: true } && vehicle.gameManager?.playerCamera is { Targets.IsAutoAimActive: true };

    /// <summary>Aims the next shot.</summary>
    /// <returns>False if the gun points at the open sky.</returns>
    public bool TryAim(out ShotTarget target)
    {
        target = default;
        if (vehicle.Joints.Barrel is not { } gun) return false;
        if (vehicle.PlayerAim.Assist.AimedTarget is { } assistedPoint)
        {
            target = new(assistedPoint, Vector3.Distance(gun.Position, assistedPoint));
            return true;
        }
        // When a bot drives downhill, the line from its gun can pass through its own hull.
        var layers = vehicle.AimRays.LayerMask;
        var isHit = Rays.Raycast(gun.Position, gun.Forward, AimRays.MaxDistance, layers, out var hit, ignoredBody: vehicle.rigidbody);
        if (!isHit) return false;
        var point = vehicle.IsAI ? ChooseBotTarget(gun, hit.Point) : hit.Point;
        if (IsCameraAssisted) point = LeadEnemy(point, hit.Distance);
        target = new(point, hit.Distance);
        return true;
    }

    /// <summary>Chooses the random deviation of the player's next shot.</summary>
    public Vector3 ChooseDispersion(float distance)
    {
        var settings = weapon.stretchingReticleSettings;
        var assist = vehicle.PlayerAim.Assist;
        if (assist.AimedTarget != null && weapon.Reticle is { } reticle)
            return ShotDispersion.ChooseInside(reticle, distance, settings.maxDimension);
        var dispersion = settings.shellDispersion * settings.maxDimension;
        if (IsCameraAssisted) dispersion *= assist.DispersionFactor;
        return ShotDispersion.Choose(distance, dispersion, reticleSize: weapon.Reticle?.Spread.Value ?? 0);
    }

    /// <summary>Returns the point that a bot aims at, or a point beside it if the bot is meant to miss.</summary>
    private Vector3 ChooseBotTarget(Node gun, Vector3 aimedPoint)
    {
        var isMiss = vehicle.aiController?.Vision.Accuracy.ChooseShotDeviation() > MaxAccurateScatter;
        if (!isMiss) return aimedPoint;
        var missPoint = Horizontal.ChoosePointAround(aimedPoint, MinMissDistance, MaxMissDistance);
        var isAhead = Vector3.Dot(missPoint - gun.Position, gun.Forward) > 0; // shells can't fly backwards
        return isAhead ? missPoint : aimedPoint;
    }

    /// <summary>
    /// Predicts where the enemy that aim assist follows will be when the shell arrives. Half of the shots, chosen at random, ignore the
    /// enemy's movement.
    /// </summary>
    private Vector3 LeadEnemy(Vector3 aimedPoint, float distance)
    {
        if (vehicle.gameManager?.playerCamera?.Targets.AutoAimEnemy is not { } enemy) return aimedPoint;
        if (enemy.CurrentSpeed == 0 || Dice.NextInteger(0, 2) == 1) return aimedPoint;
        var leadDistance = distance / weapon.shellSpeed * enemy.LeadSpeed * KmhToMetresPerSecond;
        return aimedPoint + enemy.Node.Forward * leadDistance;
    }
}
