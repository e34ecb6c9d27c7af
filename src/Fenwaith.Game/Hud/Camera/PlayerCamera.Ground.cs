namespace Fenwaith.Game;

// Swings the camera up over terrain that would hide the vehicle. Other obstacles don't move the camera.
public sealed partial class PlayerCamera
{
    /// <summary>Metres that must be free around the camera. Slightly more than the distance to the corners of its near plane.</summary>
    private const float EyeRadius = 0.6f;

    /// <summary>
    /// How far a tilted vehicle raises the camera, as a fraction of its height. Less than 1, to keep the camera steady on bumps.
    /// </summary>
    private const float TiltedHeightShare = 0.8f;

    /// <summary>Metres between the vehicle and the first point behind it where the height of the terrain is checked.</summary>
    private const float NearestGround = 2;

    /// <summary>Metres between two points behind the vehicle where the height of the terrain is checked.</summary>
    private const float GroundStep = 0.75f;

    /// <summary>
    /// The camera must always see a point below the vehicle's centre. This is how far below the centre the point is, as a fraction of half
    /// the vehicle's height.
    /// </summary>
    private const float FootShare = 0.6f;

    /// <summary>Largest field of view, in degrees, that's used to keep the vehicle on the screen on a slope.</summary>
    private const float WidestView = 68;

    /// <summary>
    /// If the largest field of view isn't enough to show the vehicle on a slope, the camera also tilts down by up to this many degrees.
    /// </summary>
    private const float MaxTiltDown = 21;

    /// <summary>The bottom of the screen may cut off this many degrees of the vehicle, so that the camera stays steady on bumps.</summary>
    private const float CutOff = 1.5f;

    /// <summary>If the player looks up by this many degrees or more, the camera no longer tries to show the whole vehicle.</summary>
    private const float LookUpDegrees = 32;

    /// <summary>Smallest distance, in metres, by which other distances are divided. Avoids a division by zero.</summary>
    private const float MinDivisor = 0.01f;

    private const float PivotPace = 12, SinkPace = 4, TiltPace = 6, TiltPrecision = 0.01f;

    /// <summary>How far the terrain has swung the camera up, in radians.</summary>
    private float _terrainSwing;

    /// <summary>How far the camera is tilted down towards the vehicle, in degrees.</summary>
    private float _tiltDown;

    /// <summary>Offset from the vehicle to the point behind which the camera is placed. Null before the first frame.</summary>
    private Vector3? _pivotOffset;

    /// <summary>
    /// Returns the point behind which the camera is placed. It stays directly above the vehicle even if the vehicle leans on a rock, and
    /// moves smoothly when the vehicle tips over. In the sniper view, it's at the guns.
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
    /// Swings the camera up around the vehicle until the terrain doesn't hide the vehicle. Once the view is clear, the camera sinks back
    /// slowly.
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
            var newAngle = angle + _terrainSwing;
            eye = foot + (behind * MathF.Cos(newAngle) + new Vector3(0, MathF.Sin(newAngle), 0)) * reach;
        }
        return eye with { Y = Math.Max(eye.Y, HighestAround(ground, eye) + EyeRadius) };
    }

    /// <summary>Returns the height of the highest terrain around the camera, so that the camera doesn't touch a slope beside it.</summary>
    private static float HighestAround(Terrain ground, Vector3 eye)
    {
        var (aside, ahead) = (new Vector3(EyeRadius / 2, 0, 0), new Vector3(0, 0, EyeRadius / 2));
        return Math.Max(
            Math.Max(ground.HeightAt(eye - aside), ground.HeightAt(eye + aside)),
            Math.Max(ground.HeightAt(eye - ahead), ground.HeightAt(eye + ahead)));
    }

    /// <summary>Returns the lowest angle, in radians, from which a camera at this distance can see the vehicle over the terrain.</summary>
    private static float HorizonAngle(Terrain ground, Vector3 from, Vector3 behind, float reach)
    {
        var highest = -MathF.PI / 2;
        for (var away = NearestGround; away < reach; away += GroundStep)
        {
            var clearance = EyeRadius * away / reach;
            var above = ground.HeightAt(from + behind * away) + clearance - from.Y;
            // The higher the camera, the smaller its horizontal distance. At a steep angle, this point of the terrain is behind the camera.
            highest = Math.Max(highest, Math.Min(MathF.Atan2(above, away), MathF.Acos(away / reach)));
        }
        return highest;
    }

    /// <summary>
    /// Tilts the camera down towards the vehicle. The player's aim doesn't change, and so the crosshair moves up on the screen.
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
    /// Returns how many degrees below the crosshair the screen has to show. This is half the usual field of view, and more if a slope makes
    /// the vehicle's lowest corner appear farther down than on level ground. The excess shrinks when the player looks up.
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
