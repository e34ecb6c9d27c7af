namespace Fenwaith.Game;

// Only the terrain moves the camera: it swings up over whatever terrain is behind the vehicle, so that the vehicle stays visible.
public sealed partial class PlayerCamera
{
    /// <summary>Metres from the camera to the corners of its near plane, and a little more.</summary>
    private const float EyeRadius = 0.6f;

    /// <summary>
    /// The share of a tilted vehicle's height that raises the camera's centre. It's less than 1, so that the camera stays calm on bumps.
    /// </summary>
    private const float TiltedHeightShare = 0.8f;

    /// <summary>Metres behind the vehicle where the terrain is checked first, and from there to each of the next places.</summary>
    private const float NearestGround = 2, GroundStep = 0.75f;

    /// <summary>The point that no terrain may hide is this share of half the vehicle's height below its centre.</summary>
    private const float FootShare = 0.6f;

    /// <summary>
    /// Degrees. To keep the vehicle on the screen on a slope, the camera widens its view up to the first figure, and then tilts down by up
    /// to the second. Bumps may cut off a part of the vehicle as large as the third. This ends when the player looks up by the last.
    /// </summary>
    private const float WidestView = 68, MaxTiltDown = 21, CutOff = 1.5f, LookUpDegrees = 32;

    /// <summary>Metres. The smallest divisor, which avoids divisions by zero.</summary>
    private const float MinDivisor = 0.01f;

    private const float PivotPace = 12, SinkPace = 4, TiltPace = 6, TiltPrecision = 0.01f;

    /// <summary>
    /// The angle by which the terrain has swung the camera up, in radians, and the angle by which the camera is tilted down, in degrees.
    /// </summary>
    private float _terrainSwing, _tiltDown;

    /// <summary>The offset from the vehicle to the point around which the camera turns; null before the first frame.</summary>
    private Vector3? _pivotOffset;

    /// <summary>
    /// The point around which the camera turns. It's above the vehicle, even if that leans on a rock, and moves calmly when the vehicle
    /// tips over. In the sniper view it's at the guns.
    /// </summary>
    private Vector3 PivotAbove(Node target)
    {
        if (_isSniper || targetVehicle?.Node is not { } vehicle || _halfSize == default) return target.Position;
        var upwards = new Vector3(vehicle.Right.Y, vehicle.Up.Y, vehicle.Forward.Y);
        var height = Vector3.Dot(Vector3.Abs(upwards), _halfSize) * TiltedHeightShare;
        var above = Math.Max(height, _halfSize.Y) + target.LocalPosition.Y - _middle.Y - _halfSize.Y;
        var over = vehicle.ToWorld(_middle) + new Vector3(0, above, 0) - vehicle.Position;
        _pivotOffset = Vector3.Lerp(_pivotOffset ?? over, over, MathUtils.LerpFactor(PivotPace, Clock.Delta));
        return vehicle.Position + _pivotOffset.Value;
    }

    /// <summary>Swings the camera up around the vehicle until no terrain is between them. Behind an edge it sinks back calmly.</summary>
    private Vector3 RaiseOverTerrain(Vector3 eye)
    {
        if (Terrain.Active is not { } ground) return eye;
        if (targetVehicle is { TargetLockPoint: { } inside })
        {
            var foot = inside.Position - new Vector3(0, _halfSize.Y * FootShare, 0);
            var way = eye - foot;
            var flat = way with { Y = 0 };
            var behind = flat / Math.Max(flat.Length(), MinDivisor);
            var reach = Math.Max(way.Length(), MinDivisor);
            var angle = MathF.Asin(way.Y / reach);
            var needed = Math.Max(HorizonAngle(ground, foot, behind, reach) - angle, 0);
            _terrainSwing = Math.Max(needed, float.Lerp(_terrainSwing, needed, MathUtils.LerpFactor(SinkPace, Clock.Delta)));
            eye = foot + (behind * MathF.Cos(angle + _terrainSwing) + new Vector3(0, MathF.Sin(angle + _terrainSwing), 0)) * reach;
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
    private static float HorizonAngle(Terrain ground, Vector3 from, Vector3 behind, float reach)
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
    private void TiltToVehicle(Quaternion aim)
    {
        var depth = DegreesDownToVehicle(aim);
        _wideFieldOfView = Math.Clamp(depth * 2, _usualFieldOfView, Math.Max(WidestView, _usualFieldOfView));
        var bow = Math.Clamp(depth - _wideFieldOfView / 2, 0, MaxTiltDown);
        _tiltDown = MathUtils.Lerp(_tiltDown, bow, MathUtils.LerpFactor(TiltPace, Clock.Delta), TiltPrecision);
        Node.LocalRotation = aim * Rotations.FromAngles(new(_tiltDown, 0, 0));
        EaseFieldOfView();
        if (_camera == null) return;
        var halfPicture = MathF.Tan(float.DegreesToRadians(_camera.FieldOfView / 2));
        GameGuiManager.Instance?.RaiseAim(MathF.Tan(float.DegreesToRadians(_tiltDown)) / halfPicture);
    }

    /// <summary>
    /// Degrees from the aim down to the vehicle's lowest corner, if that's farther down than on level ground. Less if the player looks up
    /// on purpose.
    /// </summary>
    private float DegreesDownToVehicle(Quaternion aim)
    {
        if (_isSniper || targetVehicle is not { IsDestroyed: false, CameraTarget: { } top } vehicle) return 0;
        var lowest = 0f;
        for (var i = 0; i < 8; i++)
        {
            var corner = _middle + _halfSize * new Vector3(i / 4 * 2 - 1, i / 2 % 2 * 2 - 1, i % 2 * 2 - 1);
            var way = Vector3.Transform(vehicle.Node.ToWorld(corner) - Node.Position, Quaternion.Conjugate(aim));
            lowest = Math.Max(lowest, MathF.Atan2(-way.Y, Math.Max(way.Z, MinDivisor)));
        }
        var usual = MathF.Atan2(top.LocalPosition.Y, Math.Max(ViewDistance + _middle.Z - _halfSize.Z, MinDivisor));
        var seen = Math.Max(float.RadiansToDegrees(usual), _usualFieldOfView / 2);
        var hidden = Math.Max(float.RadiansToDegrees(lowest) - seen - CutOff, 0);
        return _usualFieldOfView / 2 + hidden * Math.Clamp(1 + MathUtils.AngleFromTo180(x) / LookUpDegrees, 0, 1);
    }
}
