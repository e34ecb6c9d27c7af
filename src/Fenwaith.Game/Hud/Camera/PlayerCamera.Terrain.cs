namespace Fenwaith.Game;

// Swings the camera up over terrain that would hide the vehicle. Other obstacles don't move the camera.
public sealed partial class PlayerCamera
{
    /// <summary>Metres that must be free around the camera. Slightly more than the distance to the corners of its near plane.</summary>
    private const float CameraRadius = 0.6f;

    /// <summary>
    /// How far a tilted vehicle raises the camera, as a fraction of its height. Less than 1, to keep the camera steady on bumps.
    /// </summary>
    private const float TiltedHeightFraction = 0.8f;

    /// <summary>Metres between the vehicle and the first point behind it where the height of the terrain is checked.</summary>
    private const float FirstSampleDistance = 2;

    /// <summary>Metres between two points behind the vehicle where the height of the terrain is checked.</summary>
    private const float SampleSpacing = 0.75f;

    /// <summary>How much of the vehicle's lower half must stay visible over the terrain, as a fraction.</summary>
    private const float VisiblePointFraction = 0.6f;

    /// <summary>Largest field of view, in degrees, that's used to keep the vehicle on the screen on a slope.</summary>
    private const float MaxFieldOfView = 68;

    /// <summary>
    /// If the largest field of view isn't enough to show the vehicle on a slope, the camera also tilts down by up to this many degrees.
    /// </summary>
    private const float MaxTiltDown = 21;

    /// <summary>The bottom of the screen may cut off this many degrees of the vehicle, so that the camera stays steady on bumps.</summary>
    private const float MaxHiddenDegrees = 1.5f;

    /// <summary>If the player looks up by this many degrees or more, the camera no longer tries to show the whole vehicle.</summary>
    private const float LookUpDegrees = 32;

    /// <summary>Smallest distance, in metres, by which other distances are divided. Avoids a division by zero.</summary>
    private const float MinDivisor = 0.01f;

    private const float PivotSpeed = 12, SinkSpeed = 4, TiltSpeed = 6, TiltPrecision = 0.01f;

    /// <summary>How far the terrain has swung the camera up, in radians.</summary>
    private float _swingRadians;

    /// <summary>How far the camera is tilted down towards the vehicle, in degrees.</summary>
    private float _tiltDegrees;

    /// <summary>Offset from the vehicle to the point behind which the camera is placed. Null before the first frame.</summary>
    private Vector3? _pivotOffset;

    /// <summary>
    /// Returns the point behind which the camera is placed. It stays directly above the vehicle even if the vehicle leans on a rock, and
    /// moves smoothly when the vehicle tips over. In the sniper view, it's at the guns.
    /// </summary>
    private Vector3 GetPivotAbove(Node target)
    {
        if (_isSniper || targetVehicle?.Node is not { } vehicle || _bodyHalfSize == default) return target.Position;
        var axisHeights = new Vector3(vehicle.Right.Y, vehicle.Up.Y, vehicle.Forward.Y);
        var tiltedHalfHeight = Vector3.Dot(Vector3.Abs(axisHeights), _bodyHalfSize) * TiltedHeightFraction;
        var heightAboveCentre = Math.Max(tiltedHalfHeight, _bodyHalfSize.Y) + target.LocalPosition.Y - _bodyCentre.Y - _bodyHalfSize.Y;
        var newOffset = vehicle.ToWorld(_bodyCentre) + new Vector3(0, heightAboveCentre, 0) - vehicle.Position;
        _pivotOffset = Vector3.Lerp(_pivotOffset ?? newOffset, newOffset, MathUtils.GetLerpFactor(PivotSpeed, Clock.Delta));
        return vehicle.Position + _pivotOffset.Value;
    }

    /// <summary>
    /// Swings the camera up around the vehicle until the terrain doesn't hide the vehicle. Once the view is clear, the camera sinks back
    /// slowly.
    /// </summary>
    private Vector3 RaiseOverTerrain(Vector3 cameraPosition)
    {
        if (Terrain.Active is not { } terrain) return cameraPosition;
        if (targetVehicle is { TargetLockPoint: { } lockPoint })
        {
            var visiblePoint = lockPoint.Position - new Vector3(0, _bodyHalfSize.Y * VisiblePointFraction, 0);
            var toCamera = cameraPosition - visiblePoint;
            var horizontalDirection = toCamera with { Y = 0 };
            var backward = horizontalDirection / Math.Max(horizontalDirection.Length(), MinDivisor);
            var distance = Math.Max(toCamera.Length(), MinDivisor);
            var angle = MathF.Asin(toCamera.Y / distance);
            var minRaiseAngle = Math.Max(GetHorizonAngle(terrain, visiblePoint, backward, distance) - angle, 0);
            _swingRadians = Math.Max(
                minRaiseAngle, float.Lerp(_swingRadians, minRaiseAngle, MathUtils.GetLerpFactor(SinkSpeed, Clock.Delta)));
            var newAngle = angle + _swingRadians;
            cameraPosition = visiblePoint + (backward * MathF.Cos(newAngle) + new Vector3(0, MathF.Sin(newAngle), 0)) * distance;
        }
        return cameraPosition with { Y = Math.Max(cameraPosition.Y, GetMaxHeightAround(terrain, cameraPosition) + CameraRadius) };
    }

    /// <summary>Returns the height of the highest terrain around the camera, so that the camera doesn't touch a slope beside it.</summary>
    private static float GetMaxHeightAround(Terrain terrain, Vector3 cameraPosition)
    {
        var (xOffset, zOffset) = (new Vector3(CameraRadius / 2, 0, 0), new Vector3(0, 0, CameraRadius / 2));
        return Math.Max(
            Math.Max(terrain.HeightAt(cameraPosition - xOffset), terrain.HeightAt(cameraPosition + xOffset)),
            Math.Max(terrain.HeightAt(cameraPosition - zOffset), terrain.HeightAt(cameraPosition + zOffset)));
    }

    /// <summary>Returns the lowest angle, in radians, from which a camera at this distance can see the vehicle over the terrain.</summary>
    private static float GetHorizonAngle(Terrain terrain, Vector3 visiblePoint, Vector3 backward, float cameraDistance)
    {
        var maxAngle = -MathF.PI / 2;
        for (var sampleDistance = FirstSampleDistance; sampleDistance < cameraDistance; sampleDistance += SampleSpacing)
        {
            var clearance = CameraRadius * sampleDistance / cameraDistance;
            var height = terrain.HeightAt(visiblePoint + backward * sampleDistance) + clearance - visiblePoint.Y;
            // If the camera is raised steeply enough, this point of the terrain is behind it and can't hide the vehicle.
            maxAngle = Math.Max(maxAngle, Math.Min(MathF.Atan2(height, sampleDistance), MathF.Acos(sampleDistance / cameraDistance)));
        }
        return maxAngle;
    }

    /// <summary>
    /// Tilts the camera down towards the vehicle. The player's aim doesn't change, and so the crosshair moves up on the screen.
    /// </summary>
    private void TiltToVehicle(Quaternion aimRotation)
    {
        var degreesDown = GetDegreesDownToVehicle(aimRotation);
        _wideFieldOfView = Math.Clamp(degreesDown * 2, _normalFieldOfView, Math.Max(MaxFieldOfView, _normalFieldOfView));
        var targetTilt = Math.Clamp(degreesDown - _wideFieldOfView / 2, 0, MaxTiltDown);
        _tiltDegrees = MathUtils.Lerp(_tiltDegrees, targetTilt, MathUtils.GetLerpFactor(TiltSpeed, Clock.Delta), TiltPrecision);
        Node.LocalRotation = aimRotation * Rotations.FromAngles(new(_tiltDegrees, 0, 0));
        UpdateFieldOfView();
        if (_camera == null) return;
        var halfScreenHeight = MathF.Tan(float.DegreesToRadians(_camera.FieldOfView / 2));
        GameGuiManager.Instance?.RaiseGunSights(MathF.Tan(float.DegreesToRadians(_tiltDegrees)) / halfScreenHeight);
    }

    /// <summary>
    /// Returns how many degrees the screen has to show below the crosshair, so that the vehicle stays visible on a slope.
    /// </summary>
    private float GetDegreesDownToVehicle(Quaternion aimRotation)
    {
        if (_isSniper || targetVehicle is not { IsDestroyed: false, CameraTarget: { } cameraTarget } vehicle) return 0;
        var lowestAngle = 0f;
        for (var i = 0; i < 8; i++)
        {
            var corner = _bodyCentre + _bodyHalfSize * new Vector3(i / 4 * 2 - 1, i / 2 % 2 * 2 - 1, i % 2 * 2 - 1);
            var cornerDirection = Vector3.Transform(vehicle.Node.ToWorld(corner) - Node.Position, Quaternion.Conjugate(aimRotation));
            lowestAngle = Math.Max(lowestAngle, MathF.Atan2(-cornerDirection.Y, Math.Max(cornerDirection.Z, MinDivisor)));
        }
        var levelAngle = MathF.Atan2(cameraTarget.LocalPosition.Y, Math.Max(ViewDistance + _bodyCentre.Z - _bodyHalfSize.Z, MinDivisor));
        var visibleDegrees = Math.Max(float.RadiansToDegrees(levelAngle), _normalFieldOfView / 2);
        var hiddenDegrees = Math.Max(float.RadiansToDegrees(lowestAngle) - visibleDegrees - MaxHiddenDegrees, 0);
        return _normalFieldOfView / 2 + hiddenDegrees * Math.Clamp(1 + MathUtils.AngleFromTo180(x) / LookUpDegrees, 0, 1);
    }
}
