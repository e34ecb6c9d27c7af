namespace Fenwaith.Game;

/// <summary>
/// Helps wheeled vehicles to turn. With steered wheels alone they would only drive wide bends, and never turn on the spot.
/// </summary>
public static class HullTurn
{
    private const float Eagerness = 20, MostRadiansPerSecondSquared = 6.5f;

    /// <summary>Accelerates the hull for one step towards a turning speed in degrees per second, positive to the right.</summary>
    public static void Towards(Body body, float wanted)
    {
        var now = Vector3.Dot(body.Spin, body.Node.Up);
        var push = Eagerness * (wanted * (MathF.PI / 180) - now);
        body.TwistLocal(new(0, Math.Clamp(push, -MostRadiansPerSecondSquared, MostRadiansPerSecondSquared), 0));
    }
}
