namespace Fenwaith.Game;

// Walls and ground: the eye is never inside them, and the vehicle stays in the picture however near they are.
public sealed partial class PlayerCamera
{
    private const float minDistance = 0.01f, DistancePace = 8, targetLerpPrecision = 0.01f;

    /// <summary>The corners of the nearest thing that is drawn are so far from the eye.</summary>
    private const float EyeRadius = 0.6f;

    private const float PostRadius = 1.2f, FromWall = 0.02f;

    /// <summary>
    /// Over what stands behind the vehicle the camera rises in such steps, in metres, when that gives it this part of its distance.
    /// </summary>
    private const float RiseStep = 0.9f, EnoughRoom = 0.8f;
    private const int RiseSteps = 3;
    private const float RisePace = 5;

    /// <summary>
    /// Degrees. With a wall behind the vehicle the camera sees more at once and bows, so that the vehicle stays in the picture.
    /// </summary>
    private const float WidestView = 68, DeepestBow = 21, BelowVehicle = 4, LooksUp = 25;

    private const float BowPace = 6;

    /// <summary>Metres that a slope may lift the eye before the camera bows.</summary>
    private const float LiftedBy = 0.6f;

    /// <summary>Of a vehicle that stands on end; less than all, so that the camera stays calm on bumps.</summary>
    private const float HeightKeptClear = 0.8f;

    // Vehicles, trees and volumes don't push the camera: one that drives past behind would throw the view to and fro.
    private static readonly int _passing =
        1 << GameLayerUtils.GetTransparentFxLayer() | 1 << GameLayerUtils.GetTreeColliderLayer() | 1 << Layers.Number("Vehicle");

    private static readonly int _walls = GameLayerUtils.GetRocketRaycastLayerMask() & ~_passing;

    /// <summary>All but the ground can turn to glass.</summary>
    private static readonly int _ground = 1 << Layers.Number("Terrain"), _things = _walls & ~_ground;

    private readonly List<Collider> _aroundEye = [];
    private float _rise, _bow;

    /// <summary>
    /// The point that the camera turns about is above the vehicle, also when this leans on a rock;
    /// through its guns it looks from where they are.
    /// </summary>
    private Vector3 PointOver(Node target)
    {
        if (_isSniper || targetVehicle is not { lod0_tank: { } body } vehicle || _half == default) return target.Position;
        var upwards = new Vector3(vehicle.Node.Right.Y, vehicle.Node.Up.Y, vehicle.Node.Forward.Y);
        var height = Vector3.Dot(Vector3.Abs(upwards), _half) * HeightKeptClear;
        var above = Math.Max(height, _half.Y) + target.LocalPosition.Y - _middle.Y - _half.Y;
        return body.ToWorld(_middle) + new Vector3(0, above, 0);
    }

    /// <summary>Walls beside or above the vehicle also hold that point; along one that leans over it, it goes on upwards.</summary>
    private Vector3 ReachCentre(Vector3 wanted)
    {
        if (targetVehicle is not { IsDestroyed: false, TargetLockPoint: { } inside }) return wanted;
        var reached = Reach(inside.Position, wanted, out var wall);
        if (reached == wanted || _isSniper) return reached;
        var rest = wanted - reached;
        // A rock that the vehicle touches would hold the ball at once.
        var isHeldAtOnce = Vector3.Distance(reached, inside.Position) < EyeRadius;
        if (isHeldAtOnce && !Rays.First(reached, rest, rest.Length(), _walls, out _) && IsFree(wanted)) return wanted;
        reached += wall * FromWall;
        return Reach(reached, reached + rest - wall * Vector3.Dot(rest, wall), out _);
    }

    private static Vector3 Reach(Vector3 from, Vector3 to, out Vector3 wall)
    {
        var way = to - from;
        var isFree = !Rays.Sphere(from, EyeRadius, way, way.Length(), _walls, out var hit);
        wall = hit.Normal;
        return isFree ? to : from + Vector3.Normalize(way) * hit.Distance;
    }

    /// <summary>Where the eye is: behind the vehicle, above what stands there, or as near as a wall wants it.</summary>
    private Vector3 FindRoom(Vector3 point, Vector3 back)
    {
        var rise = _isSniper || targetVehicle is { IsDestroyed: true } ? 0 : BestRise(point, back) ?? 0;
        _rise = _isSniper ? 0 : float.Lerp(_rise, rise, MathUtils.ShareOfWay(RisePace, Clock.Delta));
        var centre = ReachCentre(point + new Vector3(0, _rise, 0));
        return OutOfTheGround(centre + back * FitDistance(centre, back));
    }

    /// <returns>None when rising does not help.</returns>
    private float? BestRise(Vector3 point, Vector3 back)
    {
        var wanted = FreeDistance;
        for (var step = 0; step <= RiseSteps; step++)
        {
            var rise = step * RiseStep;
            var centre = ReachCentre(point + new Vector3(0, rise, 0));
            if (RoomBehind(centre, back, wanted) >= wanted * EnoughRoom) return rise;
        }
        return null;
    }

    /// <summary>In front of a wall the camera is at once, in the same frame; away from it, it glides.</summary>
    private float FitDistance(Vector3 centre, Vector3 back)
    {
        var wanted = FreeDistance;
        correctTargetDistance = Math.Clamp(RoomBehind(centre, back, wanted), minDistance, Math.Max(wanted, minDistance));
        var isBlocked = correctTargetDistance < Math.Min(wanted, targetDistance);
        if (isBlocked) targetDistance = correctTargetDistance;
        else
        {
            var share = MathUtils.ShareOfWay(DistancePace, Clock.Delta);
            targetDistance = MathUtils.Lerp(targetDistance, correctTargetDistance, share, targetLerpPrecision);
        }
        var isInPost = targetDistance < correctTargetDistance && !IsFree(centre + back * targetDistance);
        if (isInPost) targetDistance = correctTargetDistance; // past it, not through it
        return targetDistance;
    }

    private float RoomBehind(Vector3 centre, Vector3 back, float wanted)
    {
        var room = wanted;
        if (Rays.Sphere(centre, EyeRadius, back, wanted, _walls, out var hit)) room = hit.Distance;
        // A ball that begins inside a thing does not see it, a line through the middle does.
        if (Rays.First(centre, back, room + EyeRadius, _walls, out hit)) room = Math.Min(room, hit.Distance - EyeRadius);
        if (room < wanted && IsPost(centre + back * wanted, -back, wanted)) room = wanted;
        return room * ShareBeforeGround(centre + back * room);
    }

    /// <summary>A hill between the eye and the vehicle does not turn to glass: the eye stays on this side of it.</summary>
    private float ShareBeforeGround(Vector3 eye)
    {
        if (_isSniper || targetVehicle?.TargetLockPoint is not { } inside) return 1;
        var way = eye - inside.Position;
        var length = way.Length();
        return Rays.First(inside.Position, way, length, _ground, out var hit) ? hit.Distance / length : 1;
    }

    /// <summary>
    /// Whether the eye is free and sees past both sides of what is in its way:
    /// a trunk or a post hides less than a camera that is pushed up to it.
    /// </summary>
    private bool IsPost(Vector3 eye, Vector3 ahead, float distance)
    {
        var aside = Vector3.Cross(Vector3.UnitY, ahead);
        aside *= PostRadius / MathF.Max(aside.Length(), 0.01f);
        if (Rays.First(eye + aside, ahead, distance, _walls, out _)) return false;
        if (Rays.First(eye - aside, ahead, distance, _walls, out _)) return false;
        return IsFree(eye);
    }

    private bool IsFree(Vector3 eye)
    {
        _aroundEye.Clear();
        Rays.Around(eye, EyeRadius, _walls, _aroundEye);
        return _aroundEye.Count == 0;
    }

    private static Vector3 OutOfTheGround(Vector3 eye)
    {
        if (Terrain.Active is not { } ground) return eye;
        var lowest = ground.HeightAt(eye) + EyeRadius / Math.Max(ground.NormalAt(eye).Y, 0.5f);
        return eye with { Y = Math.Max(eye.Y, lowest) };
    }

    /// <summary>Degrees from the aim down to the middle of the vehicle; 0 where there is room, and for who looks up on purpose.</summary>
    private float DepthOfVehicle(Quaternion aim)
    {
        var usualHeight = targetPosition.Y + Raise.Y + FreeDistance * MathF.Sin(float.DegreesToRadians(x));
        var isLifted = Node.Position.Y > usualHeight + LiftedBy;
        var hasRoom = !isLifted && correctTargetDistance >= FreeDistance * EnoughRoom;
        if (_isSniper || hasRoom || targetVehicle is not { TargetLockPoint: { } inside }) return 0;
        var way = Vector3.Transform(inside.Position - Node.Position, Quaternion.Conjugate(aim));
        var depth = float.RadiansToDegrees(MathF.Atan2(-way.Y, Math.Max(way.Z, 0.01f))) + BelowVehicle;
        return depth * Math.Clamp(1 + MathUtils.AngleFromTo180(x) / LooksUp, 0, 1);
    }

    /// <summary>Turns the eye down to the vehicle; the aim stays where it is in the world and so moves up on the screen.</summary>
    private void Bow(Quaternion aim)
    {
        var depth = DepthOfVehicle(aim);
        _wideFieldOfView = Math.Clamp(depth * 2, _usualFieldOfView, Math.Max(WidestView, _usualFieldOfView));
        var bow = Math.Clamp(depth - _wideFieldOfView / 2, 0, DeepestBow);
        _bow = MathUtils.Lerp(_bow, bow, MathUtils.ShareOfWay(BowPace, Clock.Delta), targetLerpPrecision);
        Node.LocalRotation = aim * Turns.FromAngles(new(_bow, 0, 0));
        EaseFieldOfView();
        if (_camera == null) return;
        var halfPicture = MathF.Tan(float.DegreesToRadians(_camera.FieldOfView / 2));
        GameGuiManager.Instance?.RaiseAim(MathF.Tan(float.DegreesToRadians(_bow)) / halfPicture);
    }
}
