namespace Fenwaith.Content;

/// <summary>A mountain on the horizon with a burning crater, streams of lava down its flank, and a plume of smoke.</summary>
internal static class BurningMountain
{
    private const int SideCount = 26;

    /// <summary>The outline of the mountain from its foot to the rim of its crater, in metres.</summary>
    private static readonly ImmutableArray<(float Height, float Radius)> _profile = [(0, 400), (50, 250), (105, 150), (160, 84), (188, 58)];

    public static void AddTo(MeshBuilder mesh, int seed)
    {
        Vector3[][] rings = [.. _profile.Select((point, i) => CreateRing(point.Height, point.Radius, i, seed))];
        for (var ring = 0; ring + 1 < rings.Length; ring++)
            for (var i = 0; i < SideCount; i++)
            {
                var next = (i + 1) % SideCount;
                UsePaint(mesh, ring, i);
                mesh.AddQuad(rings[ring][next], rings[ring][i], rings[ring + 1][i], rings[ring + 1][next]);
            }
        AddCraterFire(mesh, seed);
        AddPlume(mesh);
    }

    /// <summary>Chooses the colour of one side of the mountain. Three of them are streams of lava, the middle one shorter.</summary>
    private static void UsePaint(MeshBuilder mesh, int ring, int side)
    {
        var isLava = side switch { 12 or 16 => ring > 0, 14 => ring > 1, _ => false };
        mesh.UseFlatPaint(isLava ? VolcanoColors.Lava : VolcanoColors.Rock[(side + ring) % VolcanoColors.Rock.Length]);
        mesh.Glow = isLava ? 0.8f : 0;
    }

    private static void AddCraterFire(MeshBuilder mesh, int seed)
    {
        mesh.UseGlow(VolcanoColors.HotLava, glow: 0.9f);
        var (rimHeight, rimRadius) = _profile[^1];
        var fireRing = CreateRing(rimHeight - 3, rimRadius - 2, _profile.Length - 1, seed);
        for (var i = 1; i + 1 < SideCount; i++) mesh.AddTriangle(fireRing[0], fireRing[i + 1], fireRing[i]);
    }

    private static Vector3[] CreateRing(float y, float radius, int ring, int seed) => [.. Enumerable.Range(0, SideCount).Select(i =>
    {
        var (sin, cos) = MathF.SinCos(i * MathF.Tau / SideCount);
        var pointRadius = radius * (0.9f + 0.2f * Noise.GetValue(i, ring, seed - 1));
        return new Vector3(sin * pointRadius, y, cos * pointRadius);
    })];

    /// <summary>Adds dark smoke that is lit from below by the crater.</summary>
    private static void AddPlume(MeshBuilder mesh)
    {
        const int puffCount = 13;
        const float drift = 250, rise = 250; // metres from the first puff to the last one
        Color darkSmoke = 0x1A1218, lightSmoke = 0x3A2C3C, firelight = 0xB8502A, shadow = 0x140E14;
        for (var i = 0; i < puffCount; i++)
        {
            var firstVertex = mesh.Vertices.Count;
            var progress = i / (puffCount - 1f);
            var position = new Vector3(
                16 + progress * progress * drift + 22 * MathF.Sin(i * 2), 205 + progress * rise, 24 * MathF.Cos(i * 3));
            var size = 44 + 95 * progress * (1.3f - progress);
            mesh.UseFlatPaint(darkSmoke.Mix(lightSmoke, progress));
            mesh.AddBall(position, new(size, size * 0.8f, size), 1,
                direction => 0.86f + 0.28f * Noise.GetValue((int)(direction.X * 9), (int)(direction.Y * 9), i));
            var undersideColor = firelight.Mix(shadow, MathF.Min(1, progress * 2.5f));
            mesh.Repaint(firstVertex, vertex => vertex.Normal.Y < -0.2f ? undersideColor : null);
        }
    }
}
