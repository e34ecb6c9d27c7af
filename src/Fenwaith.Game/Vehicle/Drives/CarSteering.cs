namespace Fenwaith.Game;

/// <summary>Steers a tracked drive in car mode with its two front wheels.</summary>
public sealed class CarSteering(WheelDataExt leftWheel, WheelDataExt rightWheel, float degreesPerSecond, float maxDegrees)
{
    private const float SnapDegrees = 0.1f;

    private float _angle;

    public void Steer(float accel, float steer)
    {
        if (steer != 0) _angle = Math.Clamp(_angle + Clock.Delta * steer * degreesPerSecond, -maxDegrees, maxDegrees);
        else if (accel != 0) _angle = Smoothing.Lerp(_angle, 0, Clock.Delta, SnapDegrees); // the wheels only straighten while driving
        leftWheel.colTransform.LocalAngles = leftWheel.colTransform.LocalAngles with { Y = _angle };
        rightWheel.colTransform.LocalAngles = rightWheel.colTransform.LocalAngles with { Y = _angle };
    }

    /// <summary>Turns the visible wheels, which must have been spun before.</summary>
    public void TurnVisibleWheels()
    {
        leftWheel.wheelTransform.LocalAngles += new Vector3(0, _angle, 0);
        rightWheel.wheelTransform.LocalAngles += new Vector3(0, _angle, 0);
    }
}
