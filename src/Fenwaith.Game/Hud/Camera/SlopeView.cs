namespace Fenwaith.Game;

/// <summary>Keeps the vehicle visible on a slope with a wider field of view, and by tilting the camera down.</summary>
public sealed class SlopeView
{
    private const float MaxFieldOfView = 68;
    private const float MaxTiltDown = 21; // the camera tilts down by up to this many degrees
    private const float MaxHiddenDegrees = 1.5f; // how much of the vehicle may be cut off, to keep the camera steady
    private const float LookUpDegrees = 32; // beyond it, the camera no longer tries to show the whole vehicle
    private const float TiltSpeed = 6, TiltPrecision = 0.01f;

    /// <summary>How far the camera is tilted down towards the vehicle, in degrees.</summary>
    public float TiltDegrees { get; private set; }
    public float FieldOfView { get; private set; }

    /// <param name="degreesDown">How many degrees the screen has to show below the crosshair.</param>
    /// <param name="normalFieldOfView">The field of view on level ground, in degrees.</param>
    public void Update(float degreesDown, float normalFieldOfView, float seconds)
    {
        FieldOfView = Math.Clamp(degreesDown * 2, normalFieldOfView, Math.Max(MaxFieldOfView, normalFieldOfView));
        var targetTilt = Math.Clamp(degreesDown - FieldOfView / 2, 0, MaxTiltDown);
        TiltDegrees = Smoothing.Lerp(TiltDegrees, targetTilt, Smoothing.GetFactor(TiltSpeed, seconds), TiltPrecision);
    }

    /// <summary>Returns how many degrees the screen has to show below the crosshair to include the vehicle.</summary>
    /// <param name="lowestAngle">Angle from the crosshair down to the vehicle's lowest corner, in degrees.</param>
    /// <param name="levelAngle">The same angle on level ground, approximately.</param>
    /// <param name="pitch">The angle at which the player looks up or down. Negative is up.</param>
    public static float GetDegreesDown(float lowestAngle, float levelAngle, float pitch, float normalFieldOfView)
    {
        var visibleDegrees = Math.Max(levelAngle, normalFieldOfView / 2);
        var hiddenDegrees = Math.Max(lowestAngle - visibleDegrees - MaxHiddenDegrees, 0);
        return normalFieldOfView / 2 + hiddenDegrees * Math.Clamp(1 + Angles.ToSigned(pitch) / LookUpDegrees, 0, 1);
    }
}
