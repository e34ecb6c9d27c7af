namespace Fenwaith.Game;

// Whatever stands between the eye and the vehicle turns to glass: a post where it hides the vehicle, a wall in the whole picture.
// So does the crown of a tree right before the guns. What would stop the shot stays solid.
public sealed partial class PlayerCamera
{
    private const float GlassPace = 9, SolidPace = 3, GlassPrecision = 0.02f;

    /// <summary>The window shows the whole vehicle and the aim above it; in a wall it is so many times wider.</summary>
    private const float WindowPerLength = 1.15f, WindowAbove = 0.4f, WholePicture = 5;

    /// <summary>Metres from its middle at which a post ends, and behind the eye at which a wall begins to count.</summary>
    private const float PostRadius = 1.5f, BehindEye = 1;

    /// <summary>
    /// Metres beyond the vehicle in which a tree is too near to look past it, and from its middle to where its trunk and its crown end;
    /// and how steeply it rises.
    /// </summary>
    private const float TreeBeforeGuns = 14, TrunkRadius = 0.9f, CrownRadius = 2, TreeSlope = 0.5f;

    /// <summary>Metres above its foot from which one looks down on any rock.</summary>
    private const float AboveRocks = 80;

    /// <summary>
    /// Metres by which shots must miss a trunk before its crown turns to glass. To stay glass a hair is enough: it shall not flicker
    /// while the sight wanders along the trunk.
    /// </summary>
    private const float ClearOfTrunk = 0.3f;

    /// <summary>Half the height of the picture is 1: the window in such a tree.</summary>
    private const float WindowInTree = 0.3f;

    /// <summary>Degrees beside the aim at which an enemy is still aimed at.</summary>
    private const float Aimed = 9;

    // Vehicles, trees that fall and volumes don't stop the view.
    private static readonly int _things = GameLayerUtils.GetRocketRaycastLayerMask() & ~(
        1 << Layers.Number("Terrain") | 1 << GameLayerUtils.GetTransparentFxLayer()
        | 1 << GameLayerUtils.GetTreeColliderLayer() | 1 << Layers.Number("Vehicle"));

    /// <summary>Metres from the eye to the far side of the tree that hides, or hid, the aimed enemy.</summary>
    private float _behindTree;

    /// <summary>How far the window in that tree is open, 0 to 1; and how much wider that before the vehicle is than itself.</summary>
    private float _openness, _width = 1;

    private void Unveil()
    {
        if (_camera == null) return;
        _camera.Unveiled = default;
        if (targetVehicle is { TargetLockPoint: { } middle })
        {
            var (width, pace) = IsWallBefore(middle.Position) ? (WholePicture, GlassPace) : (1, SolidPace);
            _width = MathUtils.Lerp(_width, width, MathUtils.ShareOfWay(pace, Clock.Delta), GlassPrecision);
            var centre = Vector3.Lerp(middle.Position, targetPosition, WindowAbove);
            _camera.Unveiled = new(centre, _half.Length() * WindowPerLength * _width, 1);
        }

        var behind = _isSniper ? 0 : TreeBeforeAim();
        if (behind > 0) _behindTree = behind;
        _openness = MathUtils.Lerp(_openness, behind > 0 ? 1 : 0, MathUtils.ShareOfWay(GlassPace, Clock.Delta), GlassPrecision);
        var half = _behindTree * MathF.Tan(float.DegreesToRadians(_usualFieldOfView / 2));
        _camera.UnveiledAim = new(Node.Position + Node.Forward * _behindTree, half * WindowInTree, _openness);
    }

    /// <summary>Whether something wider than a post hides the vehicle. It may also be around the eye.</summary>
    private bool IsWallBefore(Vector3 vehicle)
    {
        var way = Node.Position - vehicle;
        var (aside, length) = (Node.Right * PostRadius, way.Length() + BehindEye);
        return IsBlocked(vehicle, way, length) && (IsBlocked(vehicle + aside, way, length) || IsBlocked(vehicle - aside, way, length));
    }

    /// <summary>
    /// Metres to the far side of a tree that stands right before the guns and hides the enemy at the aim; 0 when none does.
    /// </summary>
    private float TreeBeforeAim()
    {
        if (targetVehicle is not { isMine: true, IsDestroyed: false } own || own.GetJointGunBarrel() is not { } gun) return 0;
        if (NearestTankToOTM is not { IsGone: false, IsDestroyed: false, IsEnemy: true, TargetLockPoint: { } enemy }) return 0;
        var way = enemy.Position - Node.Position;
        if (way.Length() < FreeDistance + TreeBeforeGuns || Turns.Degrees(way, Node.Forward) > Aimed) return 0;
        var guns = Node.Position + Vector3.Normalize(way) * FreeDistance;
        if (!Rays.Sphere(guns, CrownRadius, way, TreeBeforeGuns, _things, out var tree) || MathF.Abs(tree.Normal.Y) > TreeSlope) return 0;
        // What is wider is no tree, and hides with good reason.
        var thing = tree.Collider.Node;
        if (Reaches(thing.Right * TrunkRadius) || Reaches(thing.Forward * TrunkRadius)) return 0;
        // Shots fly through a crown, but not through its trunk, nor through a wall before it.
        if (StopsShotAt(enemy.Position) || StopsShotAt(own.GetGunSightTarget())) return 0;
        return FreeDistance + tree.Distance + 2 * CrownRadius;

        bool Reaches(Vector3 aside) => IsBlocked(thing.Position + aside + Vector3.UnitY * AboveRocks, -Vector3.UnitY, AboveRocks);

        bool StopsShotAt(Vector3 point)
        {
            const float far = TreeBeforeGuns + 2 * CrownRadius;
            var flight = point - gun.Position;
            return IsBlocked(gun.Position, flight, far)
                || _openness < 0.5f && Rays.Sphere(gun.Position, ClearOfTrunk, flight, far, _things, out _);
        }
    }

    private static bool IsBlocked(Vector3 from, Vector3 way, float length) => Rays.First(from, way, length, _things, out _);
}
