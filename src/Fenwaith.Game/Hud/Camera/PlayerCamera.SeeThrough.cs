namespace Fenwaith.Game;

// Makes obstacles transparent when they hide the followed vehicle, and treetops when they hide the player's target.
public sealed partial class PlayerCamera
{
    private const float FadeOutSpeed = 9, FadeInSpeed = 3, FadePrecision = 0.02f;

    /// <summary>Radius of the transparent window in front of the vehicle, relative to half the vehicle's diagonal.</summary>
    private const float WindowRadiusFactor = 1.15f;

    /// <summary>How far the transparent window is moved up from the vehicle towards the crosshair, as a fraction.</summary>
    private const float WindowRaiseFraction = 0.4f;

    /// <summary>How many times larger the transparent window is when a wall hides the vehicle.</summary>
    private const float WallWindowFactor = 5;

    /// <summary>Largest radius of a post, in metres. Wider obstacles are walls.</summary>
    private const float MaxPostRadius = 1.5f;

    /// <summary>
    /// A wall also hides the vehicle if it's up to this many metres behind the camera, because the camera may be inside it.
    /// </summary>
    private const float WallCheckBehindCamera = 1;

    /// <summary>Only trees within this many metres of the vehicle can become transparent because they block the aim.</summary>
    private const float MaxTreeDistance = 14;

    /// <summary>Largest radius of a tree's trunk, in metres. Wider obstacles aren't treated as trees.</summary>
    private const float MaxTrunkRadius = 0.9f;

    /// <summary>Largest radius of a tree's crown, in metres.</summary>
    private const float MaxCrownRadius = 2;

    /// <summary>
    /// Only obstacles with a steep surface count as trees. This is the largest Y component that the surface normal may have.
    /// </summary>
    private const float MaxTreeNormalY = 0.5f;

    /// <summary>Rays that measure an obstacle's width start this many metres above its base. This is higher than any rock.</summary>
    private const float RayStartHeight = 80;

    /// <summary>
    /// The crown of a tree becomes transparent if the player could shoot past the trunk. This is how far shots have to miss the trunk, in
    /// metres. It doesn't apply to crowns that are already transparent, to avoid flickering.
    /// </summary>
    private const float TrunkClearance = 0.3f;

    /// <summary>Radius of the transparent window in a tree's crown, as a fraction of half the screen's height.</summary>
    private const float TreeWindowRadius = 0.3f;

    /// <summary>The player is aiming at an enemy if it's within this many degrees of the crosshair.</summary>
    private const float MaxAimDegrees = 9;

    // Layers of obstacles that become transparent. The camera swings up over terrain instead. Vehicles, trees that can fall and effects
    // don't count as obstacles.
    private static readonly int _obstacleLayers = GameLayerUtils.GetRocketRaycastLayerMask() & ~(
        1 << Layers.GetNumber("Terrain") | 1 << GameLayerUtils.GetTransparentFxLayer()
        | 1 << GameLayerUtils.GetTreeColliderLayer() | 1 << Layers.GetNumber("Vehicle"));

    /// <summary>Metres from the camera to the far side of the last tree that hid the player's target.</summary>
    private float _treeFarSideDistance;

    /// <summary>How transparent the crown of the tree in front of the aim point currently is, from 0 to 1.</summary>
    private float _treeTransparency;

    /// <summary>Current size factor of the transparent window in front of the vehicle.</summary>
    private float _windowScale = 1;

    private void UpdateSeeThroughAreas()
    {
        if (_camera == null) return;
        _camera.TargetSeeThrough = default;
        if (targetVehicle is { TargetLockPoint: { } lockPoint })
        {
            var (scale, fadeSpeed) = IsBehindWall(lockPoint.Position) ? (WallWindowFactor, FadeOutSpeed) : (1, FadeInSpeed);
            _windowScale = MathUtils.Lerp(_windowScale, scale, MathUtils.GetLerpFactor(fadeSpeed, Clock.Delta), FadePrecision);
            var centre = Vector3.Lerp(lockPoint.Position, targetPosition, WindowRaiseFraction);
            _camera.TargetSeeThrough = new(centre, _bodyHalfSize.Length() * WindowRadiusFactor * _windowScale, 1);
        }

        var treeDistance = _isSniper ? 0 : GetBlockingTreeDistance();
        if (treeDistance > 0) _treeFarSideDistance = treeDistance;
        _treeTransparency = MathUtils.Lerp(
            _treeTransparency, treeDistance > 0 ? 1 : 0, MathUtils.GetLerpFactor(FadeOutSpeed, Clock.Delta), FadePrecision);
        var halfScreenHeight = _treeFarSideDistance * MathF.Tan(float.DegreesToRadians(_normalFieldOfView / 2));
        var farSidePosition = Node.Position + Node.Forward * _treeFarSideDistance;
        _camera.AimSeeThrough = new(farSidePosition, halfScreenHeight * TreeWindowRadius, _treeTransparency);
    }

    /// <summary>Whether something wider than a post hides the vehicle. Also detects a wall that the camera is inside.</summary>
    private bool IsBehindWall(Vector3 vehiclePosition)
    {
        var toCamera = Node.Position - vehiclePosition;
        var (sideOffset, length) = (Node.Right * MaxPostRadius, toCamera.Length() + WallCheckBehindCamera);
        return IsBlocked(vehiclePosition, toCamera, length)
            && (IsBlocked(vehiclePosition + sideOffset, toCamera, length) || IsBlocked(vehiclePosition - sideOffset, toCamera, length));
    }

    /// <summary>
    /// Returns how many metres it is to the far side of a tree right in front of the guns that hides the player's target, or 0 if there is
    /// none.
    /// </summary>
    private float GetBlockingTreeDistance()
    {
        if (targetVehicle is not { isMine: true, IsDestroyed: false } ownVehicle) return 0;
        if (ownVehicle.GetJointGunBarrel() is not { } gunBarrel) return 0;
        if (NearestTankToOTM is not { IsGone: false, IsDestroyed: false, IsEnemy: true, TargetLockPoint: { } enemy }) return 0;
        var direction = enemy.Position - Node.Position;
        if (direction.Length() < ViewDistance + MaxTreeDistance) return 0;
        if (Rotations.DegreesBetween(direction, Node.Forward) > MaxAimDegrees) return 0;
        var castStart = Node.Position + Vector3.Normalize(direction) * ViewDistance;
        if (!Rays.SphereCast(castStart, MaxCrownRadius, direction, MaxTreeDistance, _obstacleLayers, out var treeHit)
            || MathF.Abs(treeHit.Normal.Y) > MaxTreeNormalY)
            return 0;
        // An obstacle wider than a tree trunk is meant to block the view, so it stays opaque.
        var treeNode = treeHit.Collider.Node;
        if (IsSolidAt(treeNode.Right * MaxTrunkRadius) || IsSolidAt(treeNode.Forward * MaxTrunkRadius)) return 0;
        // Shots pass through the crown, but not through the trunk, or a wall in front of it.
        if (IsShotBlocked(enemy.Position) || IsShotBlocked(ownVehicle.GetGunSightTarget())) return 0;
        return ViewDistance + treeHit.Distance + 2 * MaxCrownRadius;

        bool IsSolidAt(Vector3 offset) =>
            IsBlocked(treeNode.Position + offset + Vector3.UnitY * RayStartHeight, -Vector3.UnitY, RayStartHeight);

        bool IsShotBlocked(Vector3 aimPoint)
        {
            const float maxDistance = MaxTreeDistance + 2 * MaxCrownRadius;
            var shotDirection = aimPoint - gunBarrel.Position;
            if (IsBlocked(gunBarrel.Position, shotDirection, maxDistance)) return true;
            return _treeTransparency < 0.5f
                && Rays.SphereCast(gunBarrel.Position, TrunkClearance, shotDirection, maxDistance, _obstacleLayers, out _);
        }
    }

    private static bool IsBlocked(Vector3 start, Vector3 direction, float distance) =>
        Rays.Raycast(start, direction, distance, _obstacleLayers, out _);
}
