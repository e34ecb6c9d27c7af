namespace Fenwaith.Game;

/// <summary>Lets the player see an enemy behind a tree, by making a part of its crown transparent.</summary>
/// <remarks>Shots pass through crowns, so the player can hit such an enemy.</remarks>
public sealed class TreeWindow
{
    // Lengths in metres
    private const float MaxTreeDistance = 14; // from the vehicle
    private const float MaxTrunkRadius = 0.9f, MaxCrownRadius = 2; // obstacles with a wider trunk aren't trees
    private const float TrunkClearance = 0.3f; // shots this close to a trunk count as blocked by it
    private const float RayStartHeight = 80; // higher than any rock. From here, rays go down to measure an obstacle

    private const float MaxTreeNormalY = 0.5f; // only obstacles with a steep surface count as trees
    private const float WindowRadius = 0.3f; // as a fraction of half the screen's height
    private const float MaxAimDegrees = 9; // between the crosshair and an enemy at whom the player aims
    private const float FadeSpeed = 9, FadePrecision = 0.02f;

    private float _farSideDistance; // from the camera to the far side of the last tree
    private float _transparency; // how transparent the crown currently is, from 0 to 1

    /// <summary>Updates the transparent area for this frame, and returns it.</summary>
    /// <param name="ownVehicle">The player's vehicle. Null if they can't fire, or are in the sniper view.</param>
    /// <param name="aimedVehicle">The vehicle closest to the crosshair.</param>
    /// <param name="vehicleDistance">Distance from the camera to the player's vehicle, in metres.</param>
    public SeeThroughArea Update(
        Node camera, VehicleController? ownVehicle, VehicleController? aimedVehicle, float vehicleDistance, float fieldOfView)
    {
        var farSideDistance = ownVehicle == null ? null : FindFarSideOfTree(camera, ownVehicle, aimedVehicle, vehicleDistance);
        _farSideDistance = farSideDistance ?? _farSideDistance; // kept while the crown becomes opaque

        var factor = Smoothing.GetFactor(FadeSpeed, Clock.Delta);
        _transparency = Smoothing.Lerp(_transparency, farSideDistance != null ? 1 : 0, factor, FadePrecision);

        var halfViewHeight = _farSideDistance * MathF.Tan(float.DegreesToRadians(fieldOfView / 2));
        var centre = camera.Position + camera.Forward * _farSideDistance;
        return new(centre, halfViewHeight * WindowRadius, _transparency);
    }

    /// <summary>Returns the distance to the far side of a tree that hides an enemy, or null if none does.</summary>
    private float? FindFarSideOfTree(
        Node camera, VehicleController ownVehicle, VehicleController? aimedVehicle, float vehicleDistance)
    {
        if (ownVehicle.Joints.Barrel is not { } gunBarrel) return null;
        if (aimedVehicle is not { IsGone: false, IsDestroyed: false, IsEnemy: true, TargetLockPoint: { } enemyPoint }) return null;

        var toEnemy = enemyPoint.Position - camera.Position;
        var isBeyondTrees = toEnemy.Length() >= vehicleDistance + MaxTreeDistance;
        if (!isBeyondTrees || Rotations.DegreesBetween(toEnemy, camera.Forward) > MaxAimDegrees) return null;
        if (FindTreeDistance(camera.Position, toEnemy, vehicleDistance) is not { } treeDistance) return null;

        var muzzle = gunBarrel.Position;
        if (IsShotBlocked(muzzle, enemyPoint.Position)) return null;
        if (IsShotBlocked(muzzle, ownVehicle.Aiming.Player.AimPoint)) return null;
        return treeDistance + 2 * MaxCrownRadius;
    }

    /// <summary>Returns the camera's distance to the first obstacle in front of the vehicle, if that's a tree.</summary>
    private static float? FindTreeDistance(Vector3 cameraPosition, Vector3 direction, float vehicleDistance)
    {
        var castStart = cameraPosition + Vector3.Normalize(direction) * vehicleDistance;
        if (!ViewObstacles.SphereCast(castStart, MaxCrownRadius, direction, MaxTreeDistance, out var hit)) return null;
        var isSteep = MathF.Abs(hit.Normal.Y) <= MaxTreeNormalY;
        var isTree = isSteep && !IsWiderThanTrunk(hit.Collider.Node);
        return isTree ? vehicleDistance + hit.Distance : null;
    }

    /// <summary>Whether an obstacle is too wide for a tree: rays from above hit it where no trunk would be.</summary>
    private static bool IsWiderThanTrunk(Node obstacle)
    {
        return IsSolidAt(obstacle.Right * MaxTrunkRadius) || IsSolidAt(obstacle.Forward * MaxTrunkRadius);

        bool IsSolidAt(Vector3 offset) =>
            ViewObstacles.IsBlocked(obstacle.Position + offset + Vector3.UnitY * RayStartHeight, -Vector3.UnitY, RayStartHeight);
    }

    /// <summary>Whether a trunk or a wall would stop shots.</summary>
    private bool IsShotBlocked(Vector3 muzzle, Vector3 aimPoint)
    {
        const float maxDistance = MaxTreeDistance + 2 * MaxCrownRadius;
        var direction = aimPoint - muzzle;
        if (ViewObstacles.IsBlocked(muzzle, direction, maxDistance)) return true;

        // Near misses count only while the crown is opaque, or it would flicker.
        var isCrownTransparent = _transparency >= 0.5f;
        return !isCrownTransparent && ViewObstacles.SphereCast(muzzle, TrunkClearance, direction, maxDistance, out _);
    }
}
