namespace Fenwaith.Game;

// Makes obstacles between the camera and the vehicle transparent: a post only where it hides the vehicle, a wall across the whole screen.
// Also makes the crown of a tree right in front of the guns transparent, unless something there would stop a shot.
public sealed partial class PlayerCamera
{
    private const float FadeOutPace = 9, FadeInPace = 3, FadePrecision = 0.02f;

    /// <summary>Radius of the transparent window in front of the vehicle, relative to half the vehicle's diagonal.</summary>
    private const float WindowRadiusFactor = 1.15f;

    /// <summary>How far the transparent window is moved up from the vehicle towards the crosshair, as a fraction.</summary>
    private const float WindowRaise = 0.4f;

    /// <summary>How many times larger the transparent window is when a wall hides the vehicle.</summary>
    private const float WallWindowFactor = 5;

    /// <summary>Largest radius of a post, in metres. Wider obstacles are walls.</summary>
    private const float PostRadius = 1.5f;

    /// <summary>
    /// A wall also hides the vehicle if it's up to this many metres behind the camera, because the camera may be inside it.
    /// </summary>
    private const float BehindCamera = 1;

    /// <summary>Only trees within this many metres of the vehicle can become transparent because they block the aim.</summary>
    private const float NearTreeMetres = 14;

    /// <summary>Largest radius of a tree's trunk, in metres. Wider obstacles aren't treated as trees.</summary>
    private const float TrunkRadius = 0.9f;

    /// <summary>Largest radius of a tree's crown, in metres.</summary>
    private const float CrownRadius = 2;

    /// <summary>
    /// Largest vertical part of a surface normal for which an obstacle can be a tree. Trees have steep sides, so a flatter surface isn't a
    /// tree.
    /// </summary>
    private const float TreeSlope = 0.5f;

    /// <summary>Rays that measure an obstacle's width start this many metres above its base. This is higher than any rock.</summary>
    private const float RayStartHeight = 80;

    /// <summary>
    /// Shots must miss a tree's trunk by this many metres before its crown becomes transparent. After that, any miss keeps it transparent.
    /// Otherwise the crown would flicker while the crosshair moves along the trunk.
    /// </summary>
    private const float TrunkClearance = 0.3f;

    /// <summary>Radius of the transparent window in a tree's crown, as a fraction of half the screen's height.</summary>
    private const float TreeWindowRadius = 0.3f;

    /// <summary>The player is aiming at an enemy if it's within this many degrees of the crosshair.</summary>
    private const float AimedDegrees = 9;

    // Layers of obstacles that become transparent. The camera swings up over terrain instead. Vehicles, trees that can fall and effects
    // don't count as obstacles.
    private static readonly int _viewMask = GameLayerUtils.GetRocketRaycastLayerMask() & ~(
        1 << Layers.GetNumber("Terrain") | 1 << GameLayerUtils.GetTransparentFxLayer()
        | 1 << GameLayerUtils.GetTreeColliderLayer() | 1 << Layers.GetNumber("Vehicle"));

    /// <summary>Metres from the camera to the far side of the last tree that hid the player's target.</summary>
    private float _metresBehindTree;

    /// <summary>How transparent the window in a tree's crown currently is, from 0 to 1.</summary>
    private float _openness;

    /// <summary>Current size factor of the transparent window in front of the vehicle.</summary>
    private float _windowFactor = 1;

    private void UpdateSeeThroughAreas()
    {
        if (_camera == null) return;
        _camera.TargetSeeThrough = default;
        if (targetVehicle is { TargetLockPoint: { } middle })
        {
            var (width, pace) = IsBehindWall(middle.Position) ? (WallWindowFactor, FadeOutPace) : (1, FadeInPace);
            _windowFactor = MathUtils.Lerp(_windowFactor, width, MathUtils.LerpFactor(pace, Clock.Delta), FadePrecision);
            var centre = Vector3.Lerp(middle.Position, targetPosition, WindowRaise);
            _camera.TargetSeeThrough = new(centre, _halfSize.Length() * WindowRadiusFactor * _windowFactor, 1);
        }

        var behind = _isSniper ? 0 : FindTreeBeforeAim();
        if (behind > 0) _metresBehindTree = behind;
        _openness = MathUtils.Lerp(
            _openness, behind > 0 ? 1 : 0, MathUtils.LerpFactor(FadeOutPace, Clock.Delta), FadePrecision);
        var half = _metresBehindTree * MathF.Tan(float.DegreesToRadians(_usualFieldOfView / 2));
        var farSide = Node.Position + Node.Forward * _metresBehindTree;
        _camera.AimSeeThrough = new(farSide, half * TreeWindowRadius, _openness);
    }

    /// <summary>Whether something wider than a post hides the vehicle. This also works if the camera is inside a wall.</summary>
    private bool IsBehindWall(Vector3 vehicle)
    {
        var way = Node.Position - vehicle;
        var (aside, length) = (Node.Right * PostRadius, way.Length() + BehindCamera);
        return IsBlocked(vehicle, way, length)
            && (IsBlocked(vehicle + aside, way, length) || IsBlocked(vehicle - aside, way, length));
    }

    /// <summary>
    /// Returns how many metres it is to the far side of a tree right in front of the guns that hides the player's target, or 0 if there is
    /// none.
    /// </summary>
    private float FindTreeBeforeAim()
    {
        if (targetVehicle is not { isMine: true, IsDestroyed: false } own) return 0;
        if (own.GetJointGunBarrel() is not { } gun) return 0;
        if (NearestTankToOTM is not { IsGone: false, IsDestroyed: false, IsEnemy: true, TargetLockPoint: { } enemy }) return 0;
        var way = enemy.Position - Node.Position;
        if (way.Length() < ViewDistance + NearTreeMetres) return 0;
        if (Rotations.DegreesBetween(way, Node.Forward) > AimedDegrees) return 0;
        var guns = Node.Position + Vector3.Normalize(way) * ViewDistance;
        if (!Rays.SphereCast(guns, CrownRadius, way, NearTreeMetres, _viewMask, out var tree)
            || MathF.Abs(tree.Normal.Y) > TreeSlope)
            return 0;
        // If it's wider than a trunk, it isn't a tree but something that is meant to block the view.
        var thing = tree.Collider.Node;
        if (Reaches(thing.Right * TrunkRadius) || Reaches(thing.Forward * TrunkRadius)) return 0;
        // Shots pass through the crown, but not through the trunk, or a wall in front of it.
        if (StopsShotAt(enemy.Position) || StopsShotAt(own.GetGunSightTarget())) return 0;
        return ViewDistance + tree.Distance + 2 * CrownRadius;

        bool Reaches(Vector3 aside) =>
            IsBlocked(thing.Position + aside + Vector3.UnitY * RayStartHeight, -Vector3.UnitY, RayStartHeight);

        bool StopsShotAt(Vector3 point)
        {
            const float far = NearTreeMetres + 2 * CrownRadius;
            var flight = point - gun.Position;
            if (IsBlocked(gun.Position, flight, far)) return true;
            return _openness < 0.5f
                && Rays.SphereCast(gun.Position, TrunkClearance, flight, far, _viewMask, out _);
        }
    }

    private static bool IsBlocked(Vector3 from, Vector3 way, float length) =>
        Rays.Raycast(from, way, length, _viewMask, out _);
}
