namespace Fenwaith.Content;

/// <summary>Emitters, colours and curves that several effects share. Lengths are in metres, angles in degrees.</summary>
internal static class EffectParts
{
    // How the size of a particle changes over its lifetime, from 0 to 1: fire flares up and shrinks, smoke billows, and dust only spreads.
    public static readonly Curve BurstSize = new((0, 0.45f), (0.12f, 1), (0.55f, 0.9f), (1, 0));
    public static readonly Curve BillowSize = new((0, 0.36f), (0.85f, 1.3f), (1, 0));
    public static readonly Curve GrowingSize = new((0, 0.6f), (1, 1.5f));

    private const float PieceGravity = 14; // m/s², for sparks and flying pieces

    public static readonly Color SootColor = 0x2E2A2C, MetalSmokeColor = 0x8C8F96;

    /// <summary>A spiked star of light.</summary>
    public static Emitter CreateFlash(float size) => new()
    {
        Shape = ParticleShape.Star, BurstCount = 1, Lifetime = 0.14f,
        StartSize = size,
    };

    /// <summary>A soft, warm light around a flash.</summary>
    public static Emitter CreateGlare(float size, float lifetime, float opacity) => new()
    {
        Shape = ParticleShape.Glow, BurstCount = 1, Lifetime = lifetime,
        StartSize = size,
        StartColor = GetWarmLight(opacity), EndColor = GetWarmLight(opacity: 0),
    };

    public static Emitter CreateSparks(int count, float size, float speed, float lifetime) => new()
    {
        Shape = ParticleShape.Spark, BurstCount = count, Lifetime = lifetime,
        StartSpeed = speed, SpreadAngle = 60, Gravity = PieceGravity,
        StartSize = 0.035f * size,
        StartColor = ((Color)0xFFD080).Fade(0.9f), EndColor = GetWarmLight(opacity: 0),
    };

    /// <summary>Flying pieces of the ground, in the colour of the map's dust.</summary>
    public static Emitter CreateClods(int count, float size, float speed, float spread, float brightness) => new()
    {
        Shape = ParticleShape.Plate, HasDustColor = true, BurstCount = count, Lifetime = 0.9f,
        StartSpeed = speed, SpreadAngle = spread, Gravity = PieceGravity,
        StartSize = size,
        StartColor = Color.White.Shade(brightness), EndColor = Color.White.Shade(brightness),
    };

    public static Emitter CreateDust(int count, float size, float speed, float spread, float lifetime, float opacity) => new()
    {
        Shape = ParticleShape.Dust, HasDustColor = true, BurstCount = count, Lifetime = lifetime,
        StartSpeed = speed, SpreadAngle = spread, Drag = 3.4f,
        StartSize = size, SizeCurve = GrowingSize,
        StartColor = Color.White.Fade(opacity), EndColor = Color.White.Fade(0),
    };

    /// <summary>Creates an effect whose particles fly up. Particles fly forwards, so the node is turned.</summary>
    public static Node CreateUpwardEffect(string name, params ReadOnlySpan<Component> parts)
    {
        var upwardNode = new Node("Thrown", rotation: new(-90, 0, 0));
        foreach (var part in parts) upwardNode.Add(part);
        return new(name) { upwardNode };
    }

    public static Color GetWarmLight(float opacity) => ((Color)0xFF8A2C).Fade(opacity);
}
