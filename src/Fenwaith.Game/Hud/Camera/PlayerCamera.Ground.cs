namespace Fenwaith.Game;

// Only the terrain moves the camera: it swings up over whatever terrain is behind the vehicle, so that the vehicle stays visible.
public sealed partial class PlayerCamera
{
    /// <summary>Metres from the camera to the corners of its near plane, and a little more.</summary>
    private const float EyeRadius = 0.6f;

    /// <summary>
    /// The share of a tilted vehicle's height that raises the camera's centre. It's less than 1, so that the camera stays calm on bumps.
    /// </summary>
    private const float HeightKeptClear = 0.8f;

    /// <summary>Metres behind the vehicle where the terrain is checked first, and from there to each of the next places.</summary>
    private const float NearestGround = 2, GroundStep = 0.75f;

    /// <summary>The point that no terrain may hide is this share of half the vehicle's height below its centre.</summary>
    private const float Foot = 0.6f;

    /// <summary>
    /// Degrees. To keep the vehicle on the screen on a slope, the camera widens its view up to the first figure, and then tilts down by up
    /// to the second. Bumps may cut off a part of the vehicle as large as the third. This ends when the player looks up by the last.
    /// </summary>
    private const float WidestView = 68, DeepestBow = 21, CutOff = 1.5f, LooksUp = 32;

    /// <summary>Metres. The smallest divisor, which avoids divisions by zero.</summary>
    private const float Least = 0.01f;

    private const float OverPace = 12, SinkPace = 4, BowPace = 6, BowPrecision = 0.01f;

    /// <summary>
    /// The angle by which the terrain has swung the camera up, in radians, and the angle by which the camera is tilted down, in degrees.
    /// </summary>
    private float _swing, _bow;

    /// <summary>The offset from the vehicle to the point around which the camera turns; null before the first frame.</summary>
    private Vector3? _over;

    /// <summary>
    /// The point around which the camera turns. It's above the vehicle, even if that leans on a rock, and moves calmly when the vehicle
    /// tips over. In the sniper view it's at the guns.
    /// </summary>
    private Vector3 PointOver(Node target)
    {
        if (_isSniper || targetVehicle?.Node is not { } vehicle || _half == default) return target.Position;
        var upwards = new Vector3(vehicle.Right.Y, vehicle.Up.Y, vehicle.Forward.Y);
        var height = Vector3.Dot(Vector3.Abs(upwards), _half) * HeightKeptClear;
        var above = Math.Max(height, _half.Y) + target.LocalPosition.Y - _middle.Y - _half.Y;
        var over = vehicle.ToWorld(_middle) + new Vector3(0, above, 0) - vehicle.Position;
        _over = Vector3.Lerp(_over ?? over, over, MathUtils.ShareOfWay(OverPace, Clock.Delta));
        return vehicle.Position + _over.Value;
    }

    /// <summary>Swings the camera up around the vehicle until no terrain is between them. Behind an edge it sinks back calmly.</summary>
    private Vector3 OverGround(Vector3 eye)
    {
        if (Terrain.Active is not { } ground) return eye;
        if (targetVehicle is { TargetLockPoint: { } inside })
        {
            var foot = inside.Position - new Vector3(0, _half.Y * Foot, 0);
            var way = eye - foot;
            var flat = way with { Y = 0 };
            var behind = flat / Math.Max(flat.Length(), Least);
            var reach = Math.Max(way.Length(), Least);
            var angle = MathF.Asin(way.Y / reach);
            var needed = Math.Max(Horizon(ground, foot, behind, reach) - angle, 0);
            _swing = Math.Max(needed, float.Lerp(_swing, needed, MathUtils.ShareOfWay(SinkPace, Clock.Delta)));
            eye = foot + (behind * MathF.Cos(angle + _swing) + new Vector3(0, MathF.Sin(angle + _swing), 0)) * reach;
        }
        return eye with { Y = Math.Max(eye.Y, HighestAround(ground, eye) + EyeRadius) };
    }

    /// <summary>The height of the terrain around the camera, which keeps away from the ground beside it on a slope.</summary>
    private static float HighestAround(Terrain ground, Vector3 eye)
    {
        var (aside, ahead) = (new Vector3(EyeRadius / 2, 0, 0), new Vector3(0, 0, EyeRadius / 2));
        return Math.Max(
            Math.Max(ground.HeightAt(eye - aside), ground.HeightAt(eye + aside)),
            Math.Max(ground.HeightAt(eye - ahead), ground.HeightAt(eye + ahead)));
    }

    /// <summary>The angle, in radians, at which a camera this many metres away can see over the terrain.</summary>
    private static float Horizon(Terrain ground, Vector3 from, Vector3 behind, float reach)
    {
        var highest = -MathF.PI / 2;
        for (var away = NearestGround; away < reach; away += GroundStep)
        {
            var above = ground.HeightAt(from + behind * away) + EyeRadius * away / reach - from.Y;
            // The higher the camera, the smaller its horizontal distance: at a steep angle, this place is behind it.
            highest = Math.Max(highest, Math.Min(MathF.Atan2(above, away), MathF.Acos(away / reach)));
        }
        return highest;
    }

    /// <summary>Tilts the camera down to the vehicle. The aim stays where it is in the world, and so moves up on the screen.</summary>
    private void Bow(Quaternion aim)
    {
        var depth = DepthOfVehicle(aim);
        _wideFieldOfView = Math.Clamp(depth * 2, _usualFieldOfView, Math.Max(WidestView, _usualFieldOfView));
        var bow = Math.Clamp(depth - _wideFieldOfView / 2, 0, DeepestBow);
        _bow = MathUtils.Lerp(_bow, bow, MathUtils.ShareOfWay(BowPace, Clock.Delta), BowPrecision);
        Node.LocalRotation = aim * Turns.FromAngles(new(_bow, 0, 0));
        EaseFieldOfView();
        if (_camera == null) return;
        var halfPicture = MathF.Tan(float.DegreesToRadians(_camera.FieldOfView / 2));
        GameGuiManager.Instance?.RaiseAim(MathF.Tan(float.DegreesToRadians(_bow)) / halfPicture);
    }

    /// <summary>
    /// Degrees from the aim down to the vehicle's lowest corner, if that's farther down than on level ground. Less if the player looks up
    /// on purpose.
    /// </summary>
    private float DepthOfVehicle(Quaternion aim)
    {
        if (_isSniper || targetVehicle is not { IsDestroyed: false, CameraTarget: { } top } vehicle) return 0;
        var lowest = 0f;
        for (var i = 0; i < 8; i++)
        {
            var corner = _middle + _half * new Vector3(i / 4 * 2 - 1, i / 2 % 2 * 2 - 1, i % 2 * 2 - 1);
            var way = Vector3.Transform(vehicle.Node.ToWorld(corner) - Node.Position, Quaternion.Conjugate(aim));
            lowest = Math.Max(lowest, MathF.Atan2(-way.Y, Math.Max(way.Z, Least)));
        }
        var usual = MathF.Atan2(top.LocalPosition.Y, Math.Max(FreeDistance + _middle.Z - _half.Z, Least));
        var seen = Math.Max(float.RadiansToDegrees(usual), _usualFieldOfView / 2);
        var hidden = Math.Max(float.RadiansToDegrees(lowest) - seen - CutOff, 0);
        return _usualFieldOfView / 2 + hidden * Math.Clamp(1 + MathUtils.AngleFromTo180(x) / LooksUp, 0, 1);
    }
}
