namespace Fenwaith.Game;

/// <summary>
/// Helps wheeled vehicles to turn. With steered wheels alone they would only drive wide bends, and never turn on the spot.
/// </summary>
public static class HullSteering
{
    private const float Gain = 20, MaxAcceleration = 6.5f;

    /// <summary>Accelerates the hull for one step towards a turning speed in degrees per second, positive to the right.</summary>
    public static void AccelerateTo(Body body, float wanted)
    {
        var now = Vector3.Dot(body.AngularVelocity, body.Node.Up);
        var push = Gain * (wanted * (MathF.PI / 180) - now);
        body.AddAngularAcceleration(new(0, Math.Clamp(push, -MaxAcceleration, MaxAcceleration), 0));
    }
}
