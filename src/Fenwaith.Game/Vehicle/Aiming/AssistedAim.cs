namespace Fenwaith.Game;

/// <summary>Where aim assist lets the player's gun aim in one frame, in order to hit an enemy near the crosshair.</summary>
/// <param name="Target">The point at which the gun should aim, or null if the crosshair is too far from the enemy.</param>
/// <param name="LeadOffset">How far the enemy will have moved when a shell arrives.</param>
/// <param name="HasLeadMarker">Whether the lead marker is shown. It only appears if the enemy moves fast enough.</param>
/// <param name="IsBesideEnemy">Whether the crosshair is beside the enemy, but close enough for aim assist.</param>
public readonly record struct AssistedAim(Vector3? Target, Vector3 LeadOffset, bool HasLeadMarker, bool IsBesideEnemy)
{
    /// <param name="distance">Distance to the enemy, in metres.</param>
    /// <param name="visiblePoint">A point on the enemy that the gun can hit.</param>
    /// <param name="isCrosshairOnEnemy">Whether the crosshair is on the enemy itself. The gun then aims at exactly that spot, if it can hit
    /// it.</param>
    public static AssistedAim Calculate(AssistedAimingController settings, VehicleController ownVehicle, in CrosshairView view,
        AimingTrigger enemy, float distance, Vector3 visiblePoint, bool isCrosshairOnEnemy)
    {
        var isAssisted = isCrosshairOnEnemy || view.PassesThrough(enemy.Centre, enemy.Radius(distance, ownVehicle.Stats.ViewRange));
        // The camera may see a spot that the gun can't hit.
        var gunTarget = isCrosshairOnEnemy && ownVehicle.AimRays.IsEnemyTowards(view.AimPoint) ? view.AimPoint : visiblePoint;
        var leadOffset = settings.UseLeadingAiming ? enemy.Velocity.Value * (distance / ownVehicle.Weapons.ShellSpeed) : default;
        var hasLeadMarker = settings.ActiveVisual.UseActiveVisual
            && enemy.Velocity.Kmh > settings.MinEnemySpeedToActivateLeadingReticle
            && leadOffset.Length() > enemy.Size / 2; // a marker closer than this would only cover the enemy
        return new(isAssisted ? gunTarget + leadOffset : null, leadOffset, hasLeadMarker, isAssisted && !isCrosshairOnEnemy);
    }
}
