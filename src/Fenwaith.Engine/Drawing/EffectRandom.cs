namespace Fenwaith.Engine;

/// <summary>Random numbers for effects, which mustn't affect those of the game itself (<see cref="Dice"/>).</summary>
/// <remarks>A linear congruential generator. Each call changes the struct, so don't copy it.</remarks>
internal struct EffectRandom(uint seed)
{
    public uint State { get; private set; } = seed;

    /// <summary>Returns a number from 0 up to, but not including, 1.</summary>
    public float Next()
    {
        State = State * 1664525 + 1013904223;
        return (State >> 8) / (float)(1 << 24);
    }

    /// <param name="variation">Maximum difference from 1.</param>
    public float NextFactor(float variation) => 1 + variation * (2 * Next() - 1);

    /// <summary>Returns a direction within a cone around the z axis.</summary>
    /// <param name="spreadAngle">Maximum angle between the direction and the axis, in degrees.</param>
    public Vector3 NextDirection(float spreadAngle)
    {
        var z = 1 - Next() * (1 - MathF.Cos(spreadAngle * MathF.PI / 180));
        var (sin, cos) = MathF.SinCos(Next() * MathF.Tau);
        var radius = MathF.Sqrt(MathF.Max(0, 1 - z * z));
        return new(radius * cos, radius * sin, z);
    }
}
