namespace Fenwaith.Game;

/// <summary>Helps wheels to turn the hull: steered ones alone lead it round wider bends, and never turn it on the spot.</summary>
public static class HullTurn
{
    private const float Eagerness = 20, MostRadiansPerSecondSquared = 6.5f;

    /// <summary>One step towards a turning speed in degrees a second, to the right.</summary>
    public static void Towards(Body body, float wanted)
    {
        var now = Vector3.Dot(body.Spin, body.Node.Up);
        var push = Eagerness * (wanted * (MathF.PI / 180) - now);
        body.TwistLocal(new(0, Math.Clamp(push, -MostRadiansPerSecondSquared, MostRadiansPerSecondSquared), 0));
    }
}
