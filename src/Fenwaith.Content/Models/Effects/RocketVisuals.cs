using static Fenwaith.Content.EffectParts;

namespace Fenwaith.Content;

/// <summary>Builds what players see of a flying rocket: its body, its fire and its smoke.</summary>
public static class RocketVisuals
{
    /// <summary>Builds a rocket with four fins, one metre long. Its nose points forwards.</summary>
    public static Mesh BuildMesh(Color bodyColor, Color noseColor)
    {
        var mesh = new MeshBuilder().UsePaint(bodyColor);
        mesh.AddLathe(new(0, 0, -0.5f), Vector3.UnitZ, sideCount: 6,
            new Ring(Distance: 0, Radius: 0.07f), new(0.08f, 0.1f), new(0.7f, 0.1f));
        mesh.UsePaint(noseColor).AddLathe(new(0, 0, 0.2f), Vector3.UnitZ, sideCount: 6,
            new Ring(0, 0.1f), new(0.12f, 0.085f), new(0.3f, 0.01f));
        mesh.UsePaint(bodyColor.Shade(0.6f));
        for (var i = 0; i < 4; i++) mesh.WithTransform(Matrix4x4.CreateRotationZ((i + 0.5f) * MathF.PI / 2), AddFin);
        return mesh.ToMesh();

        void AddFin() => mesh.AddBox(new(0, 0.15f, -0.38f), new(0.025f, 0.2f, 0.2f), taper: 0.6f);
    }

    public static Emitter CreateFlare(Color color) => new()
    {
        Shape = ParticleShape.Fire, EmissionRate = 40, Loops = true, MovesWithNode = true, Lifetime = 0.07f,
        StartSpeed = 2.3f, SpreadAngle = 15,
        StartSize = 0.2f, SizeCurve = BurstSize,
        StartColor = color, EndColor = 0xE0662C,
    };

    public static Emitter CreateTrail(Color color) => new()
    {
        Shape = ParticleShape.Dust, EmissionRate = 100, Loops = true, Lifetime = 2.2f,
        StartSpeed = 0.6f, SpreadAngle = 180, WindVelocity = new(1, 0.5f, 0.2f),
        StartSize = 0.85f, SizeCurve = GrowingSize, Variation = 0.25f,
        StartColor = color.Fade(0.4f), EndColor = color.Fade(0),
    };
}
