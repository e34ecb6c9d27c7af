namespace Fenwaith.Game;

// Swings the camera up over terrain that would hide the vehicle. Other obstacles don't move the camera.
public sealed partial class PlayerCamera
{
    /// <summary>Metres from the camera to the corners of its near plane, and a little more.</summary>
    private const float EyeRadius = 0.6f;

    /// <summary>
    /// Fraction of a tilted vehicle's height that raises the camera's pivot. Less than 1, to keep the camera steady on bumps.
    /// </summary>
    private const float TiltedHeightShare = 0.8f;

    /// <summary>
    /// Metres from the vehicle to the first point behind it where the terrain is checked, and from each point to the next.
    /// </summary>
    private const float NearestGround = 2, GroundStep = 0.75f;

    /// <summary>
    /// The camera must always see a point below the vehicle's centre. This is how far below, as a fraction of half the vehicle's height.
    /// </summary>
    private const float FootShare = 0.6f;

    /// <summary>
    /// Limits, in degrees, for keeping the vehicle on the screen on a slope: the widest field of view, how far the camera then tilts down,
    /// how much of the vehicle bumps may cut off, and how far the player has to look up to end this.
    /// </summary>
    private const float WidestView = 68, MaxTiltDown = 21, CutOff = 1.5f, LookUpDegrees = 32;

    /// <summary>The smallest divisor, in metres, to avoid a division by zero.</summary>
    private const float MinDivisor = 0.01f;

    private const float PivotPace = 12, SinkPace = 4, TiltPace = 6, TiltPrecision = 0.01f;

    /// <summary>How far the terrain has swung the camera up, in radians, and how far the camera is tilted down, in degrees.</summary>
    private float _terrainSwing, _tiltDown;

    /// <summary>Offset from the vehicle to the camera's pivot; null before the first frame.</summary>
    private Vector3? _pivotOffset;

    /// <summary>
    /// The camera's pivot. It stays directly above the vehicle even if the vehicle leans on a rock, and moves smoothly when the vehicle
    /// tips over. In the sniper view, it's at the guns.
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

    /// <summary>
    /// Swings the camera up around the vehicle until no terrain is between them. Once the view is clear, the camera sinks back slowly.
    /// </summary>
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

    /// <summary>The highest terrain around the camera. Keeps the camera away from the ground beside it on a slope.</summary>
    private static float HighestAround(Terrain ground, Vector3 eye)
    {
        var (aside, ahead) = (new Vector3(EyeRadius / 2, 0, 0), new Vector3(0, 0, EyeRadius / 2));
        return Math.Max(
            Math.Max(ground.HeightAt(eye - aside), ground.HeightAt(eye + aside)),
            Math.Max(ground.HeightAt(eye - ahead), ground.HeightAt(eye + ahead)));
    }

    /// <summary>The lowest angle, in radians, at which a camera this many metres away can see over the terrain.</summary>
    private static float HorizonAngle(Terrain ground, Vector3 from, Vector3 behind, float reach)
    {
        var highest = -MathF.PI / 2;
        for (var away = NearestGround; away < reach; away += GroundStep)
        {
            var above = ground.HeightAt(from + behind * away) + EyeRadius * away / reach - from.Y;
            // The higher the camera, the smaller its horizontal distance. At a steep angle, this point is behind the camera.
            highest = Math.Max(highest, Math.Min(MathF.Atan2(above, away), MathF.Acos(away / reach)));
        }
        return highest;
    }

    /// <summary>
    /// Tilts the camera down towards the vehicle. The crosshair keeps pointing at the same place, and so moves up on the screen.
    /// </summary>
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
    /// How many degrees below the crosshair the screen has to show: half the usual field of view, and more if the vehicle's lowest corner
    /// is farther down than on level ground. The excess shrinks when the player looks up.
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
