namespace Fenwaith.Game;

/// <summary>Steers a tracked drive in car mode with its two front wheels.</summary>
public sealed class CarSteering(WheelDataExt leftWheel, WheelDataExt rightWheel, float degreesPerSecond, float maxDegrees)
{
    private const float SnapDegrees = 0.1f;

    private float _angle;

    public void Steer(DriveInput input)
    {
        var change = Clock.Delta * input.Steering * degreesPerSecond;
        if (input.Steering != 0) _angle = Math.Clamp(_angle + change, -maxDegrees, maxDegrees);
        else if (input.Throttle != 0) _angle = Smoothing.Lerp(_angle, 0, Clock.Delta, SnapDegrees); // not while standing
        leftWheel.Physics.Node.LocalAngles = leftWheel.Physics.Node.LocalAngles with { Y = _angle };
        rightWheel.Physics.Node.LocalAngles = rightWheel.Physics.Node.LocalAngles with { Y = _angle };
    }

    /// <summary>Turns the visible wheels, which must have been spun before.</summary>
    public void TurnVisibleWheels()
    {
        leftWheel.Model.LocalAngles += new Vector3(0, _angle, 0);
        rightWheel.Model.LocalAngles += new Vector3(0, _angle, 0);
    }
}
