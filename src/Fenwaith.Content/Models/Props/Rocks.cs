namespace Fenwaith.Content;

/// <summary>Builds small rocks. Each stands on the origin.</summary>
public static class Rocks
{
    public static void AddBoulder(MeshBuilder mesh, int seed, Color color, Color topColor)
    {
        var firstVertex = mesh.Vertices.Count;
        mesh.UseFlatPaint(color);
        mesh.AddBall(new(0, 0.35f, 0), new(1, 0.8f, 0.85f), 1, GetLumpScale);
        // the upper faces are bleached, dusty or covered with snow
        mesh.Repaint(firstVertex, vertex => vertex.Normal.Y > 0.55f ? topColor : null);

        // returns a random factor for each corner, which its direction identifies
        float GetLumpScale(Vector3 direction)
        {
            var (noiseX, noiseY) = ((int)(direction.X * 50), (int)(direction.Y * 50 + direction.Z * 77));
            return 1 + 0.34f * (Noise.GetValue(noiseX, noiseY, seed) - 0.5f);
        }
    }

    /// <summary>Adds a rock for cover. At scale 1, it is about 2.5 metres wide and 0.6 metres high.</summary>
    public static void AddCoverRock(MeshBuilder mesh, int seed, Color[] colors, Color topColor, Color? ledgeColor = null)
    {
        var rock = new LayeredRock(seed, Radius: 1, Height: 0.62f, LayerCount: 2)
        {
            Colors = colors, TopColor = topColor, LedgeColor = ledgeColor,
            Roughness = 0.75f, SideCount = 7, Taper = 0.42f, HasRecesses = false,
        };
        var smallRock = new LayeredRock(seed + 5, Radius: 1, Height: 0.7f, LayerCount: 1)
        {
            Colors = colors, TopColor = topColor, LedgeColor = ledgeColor, Roughness = 0.7f, SideCount = 6, Taper = 0.45f,
        };
        rock.AddTo(mesh);
        // the small rock lies beside the large one, at one of three places
        var sideTransform = Matrix4x4.CreateScale(0.45f, 0.5f, 0.45f) * Matrix4x4.CreateTranslation(0.95f, 0, 0.5f - 0.4f * (seed % 3));
        mesh.WithTransform(sideTransform, () => smallRock.AddTo(mesh));
    }

    public static void AddBrokenBlock(MeshBuilder mesh, int seed, Color color, Color topColor)
    {
        const int sideCount = 4;
        var firstVertex = mesh.Vertices.Count;
        mesh.UsePaint(color)
            .AddLoft([CreateRing(y: -0.5f, radius: 1, unevenness: 0), CreateRing(0.9f, 0.74f, 0.25f)], hasFirstCap: false);
        mesh.Repaint(firstVertex, vertex => vertex.Normal.Y > 0.7f ? topColor : null);

        Vector3[] CreateRing(float y, float radius, float unevenness) => [.. Enumerable.Range(0, sideCount).Select(i =>
        {
            var (sin, cos) = MathF.SinCos((i + 0.6f * Noise.GetValue(i, 1, seed)) * MathF.Tau / sideCount);
            var pointRadius = radius * (0.8f + 0.4f * Noise.GetValue(i, 2, seed));
            return new Vector3(sin * pointRadius, y + unevenness * (Noise.GetValue(i, 4, seed) - 0.6f), cos * pointRadius);
        })];
    }
}
