namespace Fenwaith.Game;

/// <summary>
/// Turns the hull of wheeled vehicles directly. With steered wheels alone, they would only drive wide bends, and never turn on the spot.
/// </summary>
public static class HullSteering
{
    private const float SteeringGain = 20, MaxAcceleration = 6.5f;

    /// <summary>Accelerates the hull for one step towards a turning speed in degrees per second, positive to the right.</summary>
    public static void AccelerateRotation(Body body, float targetSpeed)
    {
        var currentSpeed = Vector3.Dot(body.AngularVelocity, body.Node.Up);
        var acceleration = SteeringGain * (targetSpeed * (MathF.PI / 180) - currentSpeed);
        body.AddAngularAcceleration(new(0, Math.Clamp(acceleration, -MaxAcceleration, MaxAcceleration), 0));
    }
}
