namespace Fenwaith.Game;

// Trees, posts and low rocks may stand between the eye and the vehicle: they turn to glass there.
public sealed partial class PlayerCamera
{
    private const float GlassPace = 9, GlassPrecision = 0.02f;

    /// <summary>Part of the vehicle's length and height at which the camera looks for things in the way.</summary>
    private const float Edge = 0.7f;

    private const float CrownRadius = 2;

    /// <summary>The window shows the whole vehicle and the aim above it.</summary>
    private const float WindowPerLength = 1.15f, WindowAbove = 0.4f;

    /// <summary>
    /// Metres beyond the vehicle in which a tree is too near to look past it, how wide such a tree is, and how steeply it rises.
    /// </summary>
    private const float TreeBeforeGuns = 14, TreeWidth = 2.4f, TreeSlope = 0.5f;

    /// <summary>Half the height of the picture is 1: the window in such a tree.</summary>
    private const float WindowInTree = 0.3f;

    /// <summary>Degrees beside the aim at which an enemy is still aimed at.</summary>
    private const float Aimed = 9;

    /// <summary>How far the window is open, 0 to 1.</summary>
    private float _openness;

    /// <summary>
    /// Metres from the eye to the far side of the tree that hides the aimed enemy; 0 while the window is for the vehicle.
    /// </summary>
    private float _behindTree;

    /// <summary>
    /// Opens a window where something hides a part of the vehicle or, right before it, whom it aims at, and closes it again.
    /// </summary>
    private void Unveil()
    {
        if (_camera == null) return;
        var isHidden = !_isSniper && targetVehicle is { } vehicle && IsHidden(vehicle);
        if (isHidden) _behindTree = 0;
        else if (!_isSniper && TreeBeforeAim() is > 0 and var behind)
        {
            isHidden = true;
            _behindTree = behind;
        }
        _openness = MathUtils.Lerp(_openness, isHidden ? 1 : 0, MathUtils.ShareOfWay(GlassPace, Clock.Delta), GlassPrecision);
        _camera.Unveiled = _openness > 0 ? Window() : default;
    }

    private Unveiling Window()
    {
        if (_behindTree > 0)
        {
            var half = _behindTree * MathF.Tan(float.DegreesToRadians(_usualFieldOfView / 2));
            return new(Node.Position + Node.Forward * _behindTree, half * WindowInTree, _openness);
        }
        if (targetVehicle is not { TargetLockPoint: { } middle }) return default;
        var centre = Vector3.Lerp(middle.Position, targetPosition, WindowAbove);
        return new(centre, _half.Length() * WindowPerLength, _openness);
    }

    /// <summary>
    /// Metres to the far side of a tree that stands right before the guns and hides the enemy at the aim; 0 when none does.
    /// </summary>
    private float TreeBeforeAim()
    {
        if (targetVehicle is not { isMine: true, IsDestroyed: false }) return 0;
        if (NearestTankToOTM is not { IsGone: false, IsDestroyed: false, IsEnemy: true, TargetLockPoint: { } enemy }) return 0;
        var eye = Node.Position;
        var way = enemy.Position - eye;
        var near = FreeDistance + TreeBeforeGuns;
        if (way.LengthSquared() < near * near || Turns.Degrees(way, Node.Forward) > Aimed) return 0;
        if (!Rays.Sphere(eye, CrownRadius, way, near, _things, out var tree) || MathF.Abs(tree.Normal.Y) > TreeSlope) return 0;
        // What is wider is no tree, and hides with good reason.
        var aside = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way)) * TreeWidth;
        var reach = near + 2 * CrownRadius; // the ball meets a wall earlier than they do
        var isTree = !Rays.First(eye + aside, way, reach, _things, out _) && !Rays.First(eye - aside, way, reach, _things, out _);
        return isTree ? tree.Distance + 2 * CrownRadius : 0;
    }

    private bool IsHidden(VehicleController vehicle)
    {
        if (vehicle.TargetLockPoint is not { } middle) return false;
        var centre = middle.Position;
        var right = Node.Right * (_half.Z * Edge);
        if (IsCrownBefore(centre) || IsBlocked(centre) || IsBlocked(centre + right) || IsBlocked(centre - right)) return true;
        var height = vehicle.CameraTarget!.LocalPosition.Y - middle.LocalPosition.Y;
        return IsBlocked(centre + new Vector3(0, height, 0) * Edge);
    }

    /// <summary>Only the trunk of a tree is solid, but its crown hides more.</summary>
    private bool IsCrownBefore(Vector3 point)
    {
        var way = point - Node.Position;
        return Rays.Sphere(Node.Position, CrownRadius, way, Math.Max(way.Length() - _half.Z - CrownRadius, 0), _things, out _);
    }

    private bool IsBlocked(Vector3 point)
    {
        var way = point - Node.Position;
        var distance = way.Length() - _half.Z * 0.5f;
        return distance > 0 && Rays.First(Node.Position, way, distance, _things, out _);
    }
}
