namespace Fenwaith.Content;

/// <summary>A mountain on the horizon with a burning crater, streams of lava down its flank, and a plume of smoke.</summary>
internal static class BurningMountain
{
    private const int SideCount = 26;

    private static readonly ImmutableArray<(float Height, float Radius)> _profile = [(0, 400), (50, 250), (105, 150), (160, 84), (188, 58)];

    public static void AddTo(MeshBuilder mesh, int seed)
    {
        Vector3[][] rings = [.. _profile.Select((point, i) => CreateRing(point.Height, point.Radius, i, seed))];
        for (var band = 0; band + 1 < rings.Length; band++)
        {
            var (lowerRing, upperRing) = (rings[band], rings[band + 1]);
            for (var side = 0; side < SideCount; side++)
            {
                var next = (side + 1) % SideCount;
                UseFlankPaint(mesh, band, side);
                mesh.AddQuad(lowerRing[next], lowerRing[side], upperRing[side], upperRing[next]);
            }
        }
        AddCraterFire(mesh, seed);
        AddPlume(mesh);
    }

    /// <summary>Chooses the colour of one side. On the flank that faces the map, there are three streams of lava.</summary>
    private static void UseFlankPaint(MeshBuilder mesh, int band, int side)
    {
        const int leftStream = 12, middleStream = 14, rightStream = 16;
        var isLava = side switch
        {
            leftStream or rightStream => band > 0,
            middleStream => band > 1,
            _ => false,
        };
        if (isLava) mesh.UseGlow(VolcanoColors.Lava, glow: 0.8f);
        else mesh.UseFlatPaint(VolcanoColors.Rock[(side + band) % VolcanoColors.Rock.Length]);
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

    private static void AddPlume(MeshBuilder mesh)
    {
        const int puffCount = 13;
        const float startHeight = 205; // a little above the rim of the crater
        const float drift = 250, rise = 250; // metres from the first puff to the last one
        Color darkSmoke = 0x1A1218, lightSmoke = 0x3A2C3C;
        Color firelitUnderside = 0xB8502A, darkUnderside = 0x140E14;
        for (var i = 0; i < puffCount; i++)
        {
            var firstVertex = mesh.Vertices.Count;
            var progress = i / (puffCount - 1f); // 0 at the crater, 1 at the end of the plume
            var x = 16 + progress * progress * drift + 22 * MathF.Sin(i * 2);
            var z = 24 * MathF.Cos(i * 3);
            var radius = 44 + 95 * progress * (1.3f - progress); // largest in the middle of the plume
            mesh.UseFlatPaint(darkSmoke.Mix(lightSmoke, progress));
            mesh.AddBall(new(x, startHeight + progress * rise, z), new(radius, radius * 0.8f, radius), 1,
                direction => 0.86f + 0.28f * Noise.GetValue((int)(direction.X * 9), (int)(direction.Y * 9), i));
            var undersideColor = firelitUnderside.Mix(darkUnderside, MathF.Min(1, progress * 2.5f));
            mesh.Repaint(firstVertex, vertex => vertex.Normal.Y < -0.2f ? undersideColor : null);
        }
    }
}
