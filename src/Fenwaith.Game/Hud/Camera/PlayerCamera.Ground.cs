namespace Fenwaith.Game;

// Only the ground moves the eye: it swings up over whatever lies behind the vehicle, which stays in the picture.
public sealed partial class PlayerCamera
{
    /// <summary>Metres from the eye to the corners of the nearest thing that is drawn, and a little more.</summary>
    private const float EyeRadius = 0.6f;

    /// <summary>Of a vehicle that stands on end; less than all, so that the camera stays calm on bumps.</summary>
    private const float HeightKeptClear = 0.8f;

    /// <summary>Metres behind the vehicle at which the ground first counts, and from there to the next places that are looked at.</summary>
    private const float NearestGround = 2, GroundStep = 0.75f;

    /// <summary>Part of the vehicle's half height, from its middle down to the point that no ground may hide.</summary>
    private const float Foot = 0.6f;

    /// <summary>
    /// Degrees. On a slope the camera sees more at once and bows, so that the vehicle stays in the picture; bumps cut off a little of it.
    /// </summary>
    private const float WidestView = 68, DeepestBow = 21, CutOff = 1.5f, LooksUp = 32;

    /// <summary>Metres: nothing is divided by less.</summary>
    private const float Least = 0.01f;

    private const float OverPace = 12, SinkPace = 4, BowPace = 6, BowPrecision = 0.01f;

    /// <summary>The angle by which the ground has swung the eye up, in radians, and the one by which the camera bows, in degrees.</summary>
    private float _swing, _bow;

    /// <summary>From the vehicle to the point that the camera turns about; none before its first frame.</summary>
    private Vector3? _over;

    /// <summary>
    /// The point that the camera turns about is above the vehicle, also when this leans on a rock; it stays calm when the vehicle tips over.
    /// Through its guns it looks from where they are.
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

    /// <summary>Swings the eye up about the vehicle until no ground is between them. Behind an edge it sinks again calmly.</summary>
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

    /// <summary>On a slope the eye stays away from the ground beside it, too.</summary>
    private static float HighestAround(Terrain ground, Vector3 eye)
    {
        var (aside, ahead) = (new Vector3(EyeRadius / 2, 0, 0), new Vector3(0, 0, EyeRadius / 2));
        return Math.Max(
            Math.Max(ground.HeightAt(eye - aside), ground.HeightAt(eye + aside)),
            Math.Max(ground.HeightAt(eye - ahead), ground.HeightAt(eye + ahead)));
    }

    /// <summary>The angle, in radians, from which an eye so many metres away sees over the ground.</summary>
    private static float Horizon(Terrain ground, Vector3 from, Vector3 behind, float reach)
    {
        var highest = -MathF.PI / 2;
        for (var away = NearestGround; away < reach; away += GroundStep)
        {
            var above = ground.HeightAt(from + behind * away) + EyeRadius * away / reach - from.Y;
            // An eye that is higher up is nearer, and leaves this place behind it.
            highest = Math.Max(highest, Math.Min(MathF.Atan2(above, away), MathF.Acos(away / reach)));
        }
        return highest;
    }

    /// <summary>Turns the eye down to the vehicle; the aim stays where it is in the world and so moves up on the screen.</summary>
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
    /// Degrees from the aim down to the lowest corner of the vehicle, where that is farther down than on level ground;
    /// less for who looks up on purpose.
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
