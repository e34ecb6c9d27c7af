namespace Fenwaith.Game;

/// <summary>A steered front wheel: its visible part and its physics wheel.</summary>
public sealed class SteeredWheel(Node visibleWheel, Wheel wheel)
{
    private readonly float _restHeight = visibleWheel.LocalPosition.Y;

    /// <param name="motorTorque">Motor torque at full throttle.</param>
    public void Drive(DriveInput input, float steeringAngle, float motorTorque, float brakeTorque)
    {
        var isBraking = input is { Throttle: 0, Steering: 0 } || input.Throttle * wheel.Rpm < 0;
        wheel.MotorTorque = isBraking ? 0 : input.Throttle * motorTorque;
        wheel.BrakeTorque = isBraking ? brakeTorque : 0;
        wheel.SteeringAngle = steeringAngle;
    }

    /// <summary>Turns the visible wheel, and moves it to the height of the ground.</summary>
    /// <param name="up">The direction in which the vehicle's roof points.</param>
    /// <param name="maxOffset">How far the visible wheel can move up and down, in metres.</param>
    public void Show(float rollAngle, float steeringAngle, Vector3 up, float maxOffset)
    {
        visibleWheel.LocalAngles = new(rollAngle, steeringAngle, 0);
        var offset = wheel.IsOnGround(out var ground) ? wheel.Radius - Vector3.Dot(wheel.Node.Position - ground, up) : -maxOffset;
        visibleWheel.LocalPosition = visibleWheel.LocalPosition with { Y = _restHeight + Math.Clamp(offset, -maxOffset, maxOffset) };
    }
}
