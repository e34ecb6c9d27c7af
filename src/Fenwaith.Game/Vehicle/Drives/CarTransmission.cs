namespace Fenwaith.Game;

/// <summary>Distributes the torque of a car's motor and brakes among its wheels.</summary>
/// <param name="isAtRest">Whether the car didn't move in the last step. It then gets more torque to start turning.</param>
public readonly struct CarTransmission(CarMotor motor, CarWheels wheels, CarMovement movement, bool isAtTopSpeed, bool isAtRest)
{
    private const float AirborneTorqueFraction = 0.1f; // of the motor torque, for a wheel in the air
    private const float StartTorqueFactor = 2;

    /// <param name="brakeTorque">Torque of each wheel's brake when the car gets no input.</param>
    /// <param name="brakeFactor">Factor for the brakes, but not for the motor, which also holds a car on a slope.</param>
    public void Apply(float brakeTorque, float brakeFactor, bool canHoldOnSlope)
    {
        var throttle = movement.Input.Throttle;
        var throttleTorque = GetThrottleTorque(throttle, fullTorque: motor.Update(wheels.DrivenRpm));
        var turnTorque = wheels.AreSteered ? 0 : GetTurnTorque(movement.Input);
        var holdingTorque = canHoldOnSlope ? movement.HoldingFraction * brakeTorque : 0;
        foreach (var wheel in wheels.All)
        {
            var driveTorque = wheel.IsDriven && !isAtTopSpeed ? throttleTorque : 0;
            var sideTorque = wheel.IsLeft ? turnTorque : -turnTorque;
            var isSlowingDown = sideTorque * throttle < 0;
            var canTurn = wheel.IsDriven && (!isAtTopSpeed || isSlowingDown);
            var groundTorque = (canTurn ? sideTorque : 0) + holdingTorque;
            wheel.Physics.MotorTorque = wheel.IsGrounded ? driveTorque + groundTorque : driveTorque * AirborneTorqueFraction;
            wheel.Physics.BrakeTorque = brakeTorque * brakeFactor * movement.BrakeFraction;
        }
    }

    /// <summary>Calculates the torque of each driven wheel, which grows with the square of the throttle.</summary>
    private float GetThrottleTorque(float throttle, float fullTorque)
    {
        var signedSquare = throttle * MathF.Abs(throttle); // negative in reverse
        return signedSquare * fullTorque / Math.Max(wheels.DrivenCount, 1);
    }

    /// <summary>Calculates the additional torque of each left wheel that turns a car without steered wheels.</summary>
    private float GetTurnTorque(DriveInput input)
    {
        var steering = input.Throttle < 0 ? -input.Steering : input.Steering;
        return motor.Torque / Math.Max(wheels.DrivenCount, 1) * steering * (isAtRest ? StartTorqueFactor : 1);
    }
}
