namespace Fenwaith.Game;

/// <summary>A transparent window in the crown of a tree that is right in front of the player's guns and hides their target.</summary>
public sealed class TreeWindow
{
    private const float MaxTreeDistance = 14; // only trees within this many metres of the vehicle become transparent
    private const float MaxTrunkRadius = 0.9f; // largest radius of a tree's trunk, in metres. Wider obstacles aren't treated as trees
    private const float MaxCrownRadius = 2; // in metres
    private const float MaxTreeNormalY = 0.5f; // only obstacles with a steep surface count as trees
    private const float RayStartHeight = 80; // from here, rays go down to measure an obstacle. Higher than any rock, in metres
    private const float TrunkClearance = 0.3f; // shots this close to a trunk count as blocked, before the crown becomes transparent
    private const float WindowRadius = 0.3f; // radius of the window, as a fraction of half the screen's height
    private const float MaxAimDegrees = 9; // the player is aiming at an enemy if it's within this many degrees of the crosshair
    private const float FadeSpeed = 9, FadePrecision = 0.02f;

    private float _farSideDistance; // metres from the camera to the far side of the last tree that hid the player's target
    private float _transparency; // how transparent the crown currently is, from 0 to 1

    /// <param name="ownVehicle">The player's vehicle. Null if they can't fire, or aim through the scope in front of the trees.</param>
    /// <param name="enemy">The vehicle closest to the crosshair.</param>
    public SeeThroughArea Update(
        Node camera, VehicleController? ownVehicle, VehicleController? enemy, float viewDistance, float fieldOfView)
    {
        var farSideDistance = ownVehicle == null ? null : FindFarSideOfTree(camera, ownVehicle, enemy, viewDistance);
        _farSideDistance = farSideDistance ?? _farSideDistance;
        var factor = Smoothing.GetFactor(FadeSpeed, Clock.Delta);
        _transparency = Smoothing.Lerp(_transparency, farSideDistance != null ? 1 : 0, factor, FadePrecision);
        var halfViewHeight = _farSideDistance * MathF.Tan(float.DegreesToRadians(fieldOfView / 2));
        return new(camera.Position + camera.Forward * _farSideDistance, halfViewHeight * WindowRadius, _transparency);
    }

    /// <summary>Returns the distance from the camera to the far side of a tree that hides the enemy, or null if none does.</summary>
    private float? FindFarSideOfTree(Node camera, VehicleController ownVehicle, VehicleController? enemy, float viewDistance)
    {
        if (ownVehicle.Joints.Barrel is not { } gunBarrel) return null;
        if (enemy is not { IsGone: false, IsDestroyed: false, IsEnemy: true, TargetLockPoint.Position: var enemyPosition }) return null;
        var direction = enemyPosition - camera.Position;
        if (direction.Length() < viewDistance + MaxTreeDistance) return null;
        if (Rotations.DegreesBetween(direction, camera.Forward) > MaxAimDegrees) return null;
        var castStart = camera.Position + Vector3.Normalize(direction) * viewDistance;
        if (!ViewObstacles.SphereCast(castStart, MaxCrownRadius, direction, MaxTreeDistance, out var treeHit)) return null;
        if (MathF.Abs(treeHit.Normal.Y) > MaxTreeNormalY || IsWiderThanTrunk(treeHit.Collider.Node)) return null;
        // Shots pass through the crown, but not through the trunk, or a wall in front of it.
        var muzzle = gunBarrel.Position;
        if (IsShotBlocked(muzzle, enemyPosition) || IsShotBlocked(muzzle, ownVehicle.Aiming.Player.AimPoint)) return null;
        return viewDistance + treeHit.Distance + 2 * MaxCrownRadius;
    }

    /// <summary>Whether an obstacle is meant to block the view, and so stays opaque.</summary>
    private static bool IsWiderThanTrunk(Node obstacle)
    {
        return IsSolidAt(obstacle.Right * MaxTrunkRadius) || IsSolidAt(obstacle.Forward * MaxTrunkRadius);

        bool IsSolidAt(Vector3 offset) =>
            ViewObstacles.IsBlocked(obstacle.Position + offset + Vector3.UnitY * RayStartHeight, -Vector3.UnitY, RayStartHeight);
    }

    private bool IsShotBlocked(Vector3 muzzle, Vector3 aimPoint)
    {
        const float maxDistance = MaxTreeDistance + 2 * MaxCrownRadius;
        var direction = aimPoint - muzzle;
        if (ViewObstacles.IsBlocked(muzzle, direction, maxDistance)) return true;
        var isCrownTransparent = _transparency >= 0.5f;
        return !isCrownTransparent && ViewObstacles.SphereCast(muzzle, TrunkClearance, direction, maxDistance, out _);
    }
}
