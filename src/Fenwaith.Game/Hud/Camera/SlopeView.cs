namespace Fenwaith.Game;

/// <summary>
/// Keeps the followed vehicle on the screen on a slope: widens the field of view and, if that isn't enough, tilts the camera down.
/// </summary>
public sealed class SlopeView
{
    /// <summary>Largest field of view, in degrees.</summary>
    private const float MaxFieldOfView = 68;

    /// <summary>The camera tilts down by up to this many degrees.</summary>
    private const float MaxTiltDown = 21;

    /// <summary>The bottom of the screen may cut off this many degrees of the vehicle, so that the camera stays steady on bumps.</summary>
    private const float MaxHiddenDegrees = 1.5f;

    /// <summary>If the player looks up by this many degrees or more, the camera no longer tries to show the whole vehicle.</summary>
    private const float LookUpDegrees = 32;

    /// <summary>Smallest distance, in metres, by which other distances are divided. Avoids a division by zero.</summary>
    private const float MinDivisor = 0.01f;
    private const float TiltSpeed = 6, TiltPrecision = 0.01f;

    /// <summary>How far the camera is tilted down towards the vehicle, in degrees.</summary>
    public float TiltDegrees { get; private set; }

    /// <summary>The field of view that shows the vehicle, in degrees.</summary>
    public float FieldOfView { get; private set; }

    /// <param name="degreesDown">How many degrees the screen has to show below the crosshair.</param>
    /// <param name="normalFieldOfView">The field of view on level ground, in degrees.</param>
    public void Update(float degreesDown, float normalFieldOfView)
    {
        FieldOfView = Math.Clamp(degreesDown * 2, normalFieldOfView, Math.Max(MaxFieldOfView, normalFieldOfView));
        var targetTilt = Math.Clamp(degreesDown - FieldOfView / 2, 0, MaxTiltDown);
        TiltDegrees = MathUtils.Lerp(TiltDegrees, targetTilt, MathUtils.GetLerpFactor(TiltSpeed, Clock.Delta), TiltPrecision);
    }

    /// <summary>Returns how many degrees the screen has to show below the crosshair, so that the vehicle stays visible.</summary>
    /// <param name="cameraTarget">The node that the camera follows.</param>
    /// <param name="aimRotation">The direction in which the player aims.</param>
    /// <param name="pitch">The angle at which the player looks up or down. Negative is up.</param>
    public static float GetDegreesDown(Node vehicle, Node cameraTarget, FollowedBody body, Vector3 cameraPosition, Quaternion aimRotation,
        float pitch, float viewDistance, float normalFieldOfView)
    {
        var lowestAngle = GetLowestAngle(vehicle, body, cameraPosition, aimRotation);
        var rearDistance = Math.Max(viewDistance + body.Centre.Z - body.HalfSize.Z, MinDivisor);
        var levelAngle = MathF.Atan2(cameraTarget.LocalPosition.Y, rearDistance);
        var visibleDegrees = Math.Max(float.RadiansToDegrees(levelAngle), normalFieldOfView / 2);
        var hiddenDegrees = Math.Max(float.RadiansToDegrees(lowestAngle) - visibleDegrees - MaxHiddenDegrees, 0);
        return normalFieldOfView / 2 + hiddenDegrees * Math.Clamp(1 + MathUtils.AngleFromTo180(pitch) / LookUpDegrees, 0, 1);
    }

    /// <summary>Returns the angle between the crosshair and the vehicle's lowest corner, in radians.</summary>
    private static float GetLowestAngle(Node vehicle, FollowedBody body, Vector3 cameraPosition, Quaternion aimRotation)
    {
        var lowestAngle = 0f;
        for (var i = 0; i < 8; i++)
        {
            var corner = body.Centre + body.HalfSize * new Vector3(i / 4 * 2 - 1, i / 2 % 2 * 2 - 1, i % 2 * 2 - 1);
            var cornerDirection = Vector3.Transform(vehicle.ToWorld(corner) - cameraPosition, Quaternion.Conjugate(aimRotation));
            lowestAngle = Math.Max(lowestAngle, MathF.Atan2(-cornerDirection.Y, Math.Max(cornerDirection.Z, MinDivisor)));
        }
        return lowestAngle;
    }
}
