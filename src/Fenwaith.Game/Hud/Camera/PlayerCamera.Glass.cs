namespace Fenwaith.Game;

// Obstacles between the camera and the vehicle become transparent: a post only where it hides the vehicle, a wall across the whole screen.
// So does the crown of a tree right in front of the guns, unless something there would stop a shot.
public sealed partial class PlayerCamera
{
    private const float FadeOutPace = 9, FadeInPace = 3, FadePrecision = 0.02f;

    /// <summary>
    /// The transparent window: its radius relative to half the vehicle's diagonal, how far it's moved up towards the crosshair, and how
    /// many times larger it is in a wall.
    /// </summary>
    private const float WindowRadiusFactor = 1.15f, WindowRaise = 0.4f, WallWindowFactor = 5;

    /// <summary>
    /// Largest radius of a post, in metres. Wider obstacles are walls, and count up to BehindCamera metres behind the camera.
    /// </summary>
    private const float PostRadius = 1.5f, BehindCamera = 1;

    /// <summary>
    /// Criteria for a tree that blocks the aim: metres from the vehicle, largest radii of the trunk and the crown, and how far the normal
    /// of its surface may point up or down.
    /// </summary>
    private const float NearTreeMetres = 14, TrunkRadius = 0.9f, CrownRadius = 2, TreeSlope = 0.5f;

    /// <summary>Metres above an object's base from which a ray is cast down on it. This is higher than any rock.</summary>
    private const float RayStartHeight = 80;

    /// <summary>
    /// Metres by which shots must miss a trunk before the tree's crown becomes transparent. Once it is, any miss keeps it transparent, so
    /// that it doesn't flicker while the crosshair moves along the trunk.
    /// </summary>
    private const float TrunkClearance = 0.3f;

    /// <summary>Radius of the transparent window in such a tree, as a fraction of half the screen's height.</summary>
    private const float TreeWindowRadius = 0.3f;

    /// <summary>Degrees from the crosshair within which the player counts as aiming at an enemy.</summary>
    private const float AimedDegrees = 9;

    // The camera swings over terrain instead. Vehicles, trees that can fall and volumes don't block the view.
    private static readonly int _viewMask = GameLayerUtils.GetRocketRaycastLayerMask() & ~(
        1 << Layers.GetNumber("Terrain") | 1 << GameLayerUtils.GetTransparentFxLayer()
        | 1 << GameLayerUtils.GetTreeColliderLayer() | 1 << Layers.GetNumber("Vehicle"));

    /// <summary>Metres from the camera to the far side of the tree that hides the player's target, or was the last to do so.</summary>
    private float _metresBehindTree;

    /// <summary>
    /// How transparent the window in that tree is, from 0 to 1, and the current size factor of the window in front of the vehicle.
    /// </summary>
    private float _openness, _windowFactor = 1;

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
        _openness = MathUtils.Lerp(_openness, behind > 0 ? 1 : 0, MathUtils.LerpFactor(FadeOutPace, Clock.Delta), FadePrecision);
        var half = _metresBehindTree * MathF.Tan(float.DegreesToRadians(_usualFieldOfView / 2));
        _camera.AimSeeThrough = new(Node.Position + Node.Forward * _metresBehindTree, half * TreeWindowRadius, _openness);
    }

    /// <summary>Whether something wider than a post hides the vehicle, even if the camera is inside it.</summary>
    private bool IsBehindWall(Vector3 vehicle)
    {
        var way = Node.Position - vehicle;
        var (aside, length) = (Node.Right * PostRadius, way.Length() + BehindCamera);
        return IsBlocked(vehicle, way, length) && (IsBlocked(vehicle + aside, way, length) || IsBlocked(vehicle - aside, way, length));
    }

    /// <summary>Metres to the far side of a tree right in front of the guns that hides the player's target; 0 if there is none.</summary>
    private float FindTreeBeforeAim()
    {
        if (targetVehicle is not { isMine: true, IsDestroyed: false } own || own.GetJointGunBarrel() is not { } gun) return 0;
        if (NearestTankToOTM is not { IsGone: false, IsDestroyed: false, IsEnemy: true, TargetLockPoint: { } enemy }) return 0;
        var way = enemy.Position - Node.Position;
        if (way.Length() < ViewDistance + NearTreeMetres || Rotations.DegreesBetween(way, Node.Forward) > AimedDegrees) return 0;
        var guns = Node.Position + Vector3.Normalize(way) * ViewDistance;
        if (!Rays.SphereCast(guns, CrownRadius, way, NearTreeMetres, _viewMask, out var tree) || MathF.Abs(tree.Normal.Y) > TreeSlope) return 0;
        // If it's wider than a trunk, it isn't a tree but something that is meant to block the view.
        var thing = tree.Collider.Node;
        if (Reaches(thing.Right * TrunkRadius) || Reaches(thing.Forward * TrunkRadius)) return 0;
        // Shots pass through the crown, but not through the trunk, or a wall in front of it.
        if (StopsShotAt(enemy.Position) || StopsShotAt(own.GetGunSightTarget())) return 0;
        return ViewDistance + tree.Distance + 2 * CrownRadius;

        bool Reaches(Vector3 aside) => IsBlocked(thing.Position + aside + Vector3.UnitY * RayStartHeight, -Vector3.UnitY, RayStartHeight);

        bool StopsShotAt(Vector3 point)
        {
            const float far = NearTreeMetres + 2 * CrownRadius;
            var flight = point - gun.Position;
            return IsBlocked(gun.Position, flight, far)
                || _openness < 0.5f && Rays.SphereCast(gun.Position, TrunkClearance, flight, far, _viewMask, out _);
        }
    }

    private static bool IsBlocked(Vector3 from, Vector3 way, float length) => Rays.Raycast(from, way, length, _viewMask, out _);
}
