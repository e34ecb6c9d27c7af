namespace Fenwaith.Content;

/// <summary>Grass, ferns and water lilies. Each stands on the origin.</summary>
internal static class SmallPlants
{
    /// <summary>Adds grass or a small shrub: pointed leaves around a centre.</summary>
    public static void AddTuft(MeshBuilder mesh, int seed, Color color, int leafCount, float height, float spread)
    {
        var firstVertex = mesh.Vertices.Count;
        if (!mesh.IsDetailed) leafCount /= 2;
        for (var i = 0; i < leafCount; i++)
        {
            var angle = i * MathF.Tau / leafCount + Noise.GetValue(i, 0, seed);
            var leafHeight = height * (0.6f + 0.6f * Noise.GetValue(i, 1, seed));
            var direction = new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle));
            var sideOffset = new Vector3(direction.Z, 0, -direction.X) * spread * 0.2f;
            mesh.UsePaint(color.Shade(0.86f + 0.3f * Noise.GetValue(i, 2, seed)));
            Vector3 tip = direction * spread + Vector3.UnitY * leafHeight, leafBase = direction * 0.05f,
                widestPoint = direction * spread * 0.42f + Vector3.UnitY * leafHeight * 0.62f;
            mesh.AddTriangle(leafBase, widestPoint - sideOffset, widestPoint + sideOffset);
            mesh.AddTriangle(leafBase, widestPoint + sideOffset, widestPoint - sideOffset);
            mesh.AddTriangle(widestPoint - sideOffset, tip, widestPoint + sideOffset);
            mesh.AddTriangle(widestPoint - sideOffset, widestPoint + sideOffset, tip);
        }
        mesh.MakeTranslucent(firstVertex, Vector3.Zero, opaqueRadius: 0, translucentRadius: spread * 0.2f);
    }

    public static void AddFern(MeshBuilder mesh, int seed, Color leafColor, Color youngLeafColor)
    {
        AddTuft(mesh, seed, leafColor, leafCount: 5, height: 0.9f, spread: 1.2f);
        mesh.WithTransform(Matrix4x4.CreateRotationY(0.4f),
            () => AddTuft(mesh, seed + 5, youngLeafColor, leafCount: 3, height: 1.3f, spread: 0.62f));
    }

    public static void AddWaterLily(MeshBuilder mesh, int seed, Color leafColor, Color flowerColor)
    {
        for (var i = 0; i < 3; i++)
        {
            float angle = i * 2.2f + seed, distance = 0.9f + 0.5f * Noise.GetValue(i, seed);
            var position = new Vector3(MathF.Sin(angle) * distance, 0.06f + 0.01f * i, MathF.Cos(angle) * distance);
            mesh.UseFlatPaint(leafColor.Shade(0.95f + 0.12f * i))
                .AddDisc(position, Vector3.UnitY, radius: 0.6f + 0.35f * Noise.GetValue(i, seed, 2), sideCount: 6);
        }
        mesh.UseFlatPaint(flowerColor).AddDisc(new(0.1f, 0.2f, 0), Vector3.UnitY, radius: 0.34f, sideCount: 5);
    }
}
