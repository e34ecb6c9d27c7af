namespace Fenwaith.Content;

/// <summary>Shapes for the land and the sky beyond the border of a map. The origin is the centre of the map.</summary>
public static class BackdropShapes
{
    public static void AddPlain(this MeshBuilder mesh, float height, Color color)
    {
        const float innerHalfSize = Ground.Size / 2 - 2, outerHalfSize = 2200;
        mesh.UseFlatPaint(color);
        for (var side = 0; side < 4; side++) mesh.WithTransform(Matrix4x4.CreateRotationY(side * MathF.PI / 2), AddSide);

        void AddSide() => mesh.AddQuad(
            new(-innerHalfSize, height, innerHalfSize), new(innerHalfSize, height, innerHalfSize),
            new(outerHalfSize, height, outerHalfSize), new(-outerHalfSize, height, outerHalfSize));
    }

    public static void AddToHorizon(
        this MeshBuilder mesh, int count, float minDistance, float distanceRange, float baseHeight, Action<int> buildObject)
    {
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / count + 0.2f * Noise.GetValue(i, 1));
            var distance = minDistance + distanceRange * Noise.GetValue(i, 2);
            mesh.WithTransform(Matrix4x4.CreateTranslation(sin * distance, baseHeight, cos * distance), () => buildObject(i));
        }
    }

    public static void AddClouds(this MeshBuilder mesh, int count, float height, Color color, int seed)
    {
        for (var i = 0; i < count; i++)
        {
            float angle = Noise.GetValue(i, 1, seed) * MathF.Tau, distance = 900 + 700 * Noise.GetValue(i, 2, seed);
            float altitude = height * (0.8f + 0.5f * Noise.GetValue(i, 4, seed)), size = 34 + 50 * Noise.GetValue(i, 3, seed);
            var position = new Vector3(MathF.Sin(angle) * distance, altitude, MathF.Cos(angle) * distance);
            mesh.WithTransform(Matrix4x4.CreateRotationY(angle) * Matrix4x4.CreateTranslation(position),
                () => AddCloud(mesh, size, color, i, seed));
        }
    }

    private static void AddCloud(MeshBuilder mesh, float size, Color color, int index, int seed)
    {
        var x = 0f;
        mesh.UseFlatPaint(color).Glow = 0.5f;
        foreach (var relativeSize in new[] { 0.45f, 0.8f, 1, 0.62f, 0.35f })
        {
            var radius = size * relativeSize * (0.8f + 0.4f * Noise.GetValue(index, (int)(relativeSize * 99), seed));
            x += radius * 0.75f;
            mesh.AddBall(new(x, radius * 0.1f, 0), new(radius, radius * 0.46f, radius * 0.8f), 1,
                static direction => direction.Y < -0.1f ? 0.62f : 1);
            x += radius * 0.6f;
        }
    }
}
