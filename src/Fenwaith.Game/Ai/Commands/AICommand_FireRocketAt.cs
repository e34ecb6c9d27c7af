namespace Fenwaith.Game;

/// <summary>Makes the bot fire a salvo of rockets straight ahead, at an enemy too close to wait for a lock.</summary>
public sealed class AICommand_FireRocketAt(VehicleController target) : AICommand
{
    /// <summary>Cosine of the largest angle between barrel and target at which the bot fires.</summary>
    private const float OpenFireCosine = 0.998f;

    public override void Update()
    {
        var isInSight = target is { IsGone: false, IsDestroyed: false } && Bot.Vision.Target == target;
        if (!isInSight || Bot.Vehicle is not { } vehicle || vehicle.Joints.Barrel is not { } barrel)
        {
            Finish();
            return;
        }
        Bot.AimPoint = target.LockPosition;
        if (Vector3.Dot(barrel.Forward, Vector3.Normalize(target.LockPosition - barrel.Position)) < OpenFireCosine) return;
        vehicle.Weapons.Fire(WeaponType.rocket);
        vehicle.Weapons.StopFire(WeaponType.rocket); // stops at once, so that the launcher fires only one salvo
        Finish();
    }
}
