namespace Fenwaith.Content;

/// <summary>Builds small rocks and traces of volcanoes. Each is centred on the origin and stands at y = 0.</summary>
public static class Rocks
{
    public static void AddBoulder(MeshBuilder mesh, int seed, Color color, Color topColor)
    {
        var firstVertex = mesh.Vertices.Count;
        mesh.UseFlatPaint(color);
        mesh.AddBall(new(0, 0.35f, 0), new(1, 0.8f, 0.85f), 1, GetLumpScale);
        // the upper faces are bleached, dusty or covered with snow
        mesh.Repaint(firstVertex, vertex => vertex.Normal.Y > 0.55f ? topColor : null);

        float GetLumpScale(Vector3 direction) =>
            1 + 0.34f * (Noise.GetValue((int)(direction.X * 50), (int)(direction.Y * 50 + direction.Z * 77), seed) - 0.5f);
    }

    /// <summary>Adds a rock for vehicles to take cover behind. At scale 1, it is about 2.5 metres wide and 0.6 metres high.</summary>
    public static void AddCoverRock(MeshBuilder mesh, int seed, Color[] colors, Color topColor, Color? ledgeColor = null)
    {
        var rock = new LayeredRock(seed, Radius: 1, Height: 0.62f, LayerCount: 2)
        {
            Colors = colors, TopColor = topColor, LedgeColor = ledgeColor, Roughness = 0.75f, SideCount = 7, Taper = 0.42f, HasBays = false,
        };
        var smallRock = new LayeredRock(seed + 5, Radius: 1, Height: 0.7f, LayerCount: 1)
        {
            Colors = colors, TopColor = topColor, LedgeColor = ledgeColor, Roughness = 0.7f, SideCount = 6, Taper = 0.45f,
        };
        rock.AddTo(mesh);
        var sideTransform = Matrix4x4.CreateScale(0.45f, 0.5f, 0.45f) * Matrix4x4.CreateTranslation(0.95f, 0, 0.5f - 0.4f * (seed % 3));
        mesh.WithTransform(sideTransform, () => smallRock.AddTo(mesh));
    }

    /// <summary>Adds a block with broken corners, one metre high and two metres wide.</summary>
    public static void AddBrokenBlock(MeshBuilder mesh, int seed, Color color, Color topColor)
    {
        const int sideCount = 4;
        var firstVertex = mesh.Vertices.Count;
        mesh.UsePaint(color);
        mesh.AddLoft([CreateRing(-0.5f, 1, 0), CreateRing(0.9f, 0.74f, 0.25f)], hasFirstCap: false);
        mesh.Repaint(firstVertex, vertex => vertex.Normal.Y > 0.7f ? topColor : null);

        Vector3[] CreateRing(float y, float radius, float unevenness) => [.. Enumerable.Range(0, sideCount).Select(i =>
        {
            var (sin, cos) = MathF.SinCos((i + 0.6f * Noise.GetValue(i, 1, seed)) * MathF.Tau / sideCount);
            var pointRadius = radius * (0.8f + 0.4f * Noise.GetValue(i, 2, seed));
            return new Vector3(sin * pointRadius, y + unevenness * (Noise.GetValue(i, 4, seed) - 0.6f), cos * pointRadius);
        })];
    }

    /// <summary>Adds six-sided columns of cooled lava, which are highest in the middle.</summary>
    /// <param name="heightDrop">How much lower the outermost columns are, from 0 to 1.</param>
    public static void AddColumns(
        MeshBuilder mesh, int seed, Color color, Color topColor, int ringCount = 2, float height = 5, float heightDrop = 0.8f)
    {
        for (var q = -ringCount; q <= ringCount; q++)
            for (var r = -ringCount; r <= ringCount; r++)
            {
                if (Math.Abs(q + r) > ringCount) continue;
                var relativeDistance = MathF.Max(Math.Abs(q), MathF.Max(Math.Abs(r), Math.Abs(q + r))) / (ringCount + 0.5f);
                var columnHeight = height * (1 - relativeDistance * heightDrop) * (0.75f + 0.5f * Noise.GetValue(q + 9, r + 9, seed));
                var sideColor = color.Shade(0.86f + 0.28f * Noise.GetValue(q + 9, r + 9, seed + 1));
                mesh.UseFlatPaint(topColor);
                var position = new Vector3((q + r * 0.5f) * 1.04f, 0, r * 0.9f);
                mesh.AddLathe(position, Vector3.UnitY, 6, ring => ring == 0 ? sideColor : null,
                    new(-1, 0.6f), new(columnHeight - 0.12f, 0.6f), new(columnHeight, 0.5f));
            }
    }

    /// <summary>Adds a glowing crack: a zigzag of thin quads just above the ground.</summary>
    public static void AddCrack(MeshBuilder mesh, int seed, Color color)
    {
        Vector3 position = new(-3, 0, 0);
        for (var i = 0; i < 6; i++)
        {
            var nextPosition = position
                + new Vector3(0.8f + 0.5f * Noise.GetValue(i, 1, seed), 0, (Noise.GetValue(i, 2, seed) - 0.5f) * 2.2f);
            float halfWidth = GetHalfWidth(i + 0.2f), nextHalfWidth = GetHalfWidth(MathF.Min(i + 1.2f, 6.2f));
            mesh.UseGlow(color, 0.85f);
            mesh.AddQuad(GetSidePoint(position, -halfWidth), GetSidePoint(nextPosition, -nextHalfWidth),
                GetSidePoint(nextPosition, nextHalfWidth), GetSidePoint(position, halfWidth));
            position = nextPosition;
        }

        static float GetHalfWidth(float progress) => 0.17f * MathF.Sin(MathF.PI * progress / 6.2f);
        static Vector3 GetSidePoint(Vector3 position, float offset) => position + new Vector3(0, 0.05f, offset);
    }

    /// <summary>Adds a small volcanic cone with fire in its crater.</summary>
    public static void AddVent(MeshBuilder mesh, int seed, Color[] colors, Color lavaColor)
    {
        const float height = 0.85f;
        var cone = new LayeredRock(seed, Radius: 1, height, LayerCount: 3)
        {
            Colors = colors, TopColor = lavaColor, Roughness = 0.3f, Taper = 0.62f,
        };
        cone.AddTo(mesh);
        mesh.UseGlow(lavaColor, 0.95f);
        mesh.AddLathe(new(0, height + 0.01f, 0), Vector3.UnitY, 7, new Ring(-0.1f, 0.3f), new(0.03f, 0.24f));
    }
}
