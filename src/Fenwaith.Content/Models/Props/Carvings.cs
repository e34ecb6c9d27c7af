namespace Fenwaith.Content;

/// <summary>Carvings and hanging plants on the walls of ruins. X runs along the wall and y up, in metres.</summary>
internal static class Carvings
{
    public static void AddFrieze(this MeshBuilder mesh, float x, float y, float width, float height, int stoneCount)
    {
        const float frameWidth = 0.25f;
        var (innerWidth, innerHeight) = (width - 2 * frameWidth, height - 2 * frameWidth);
        if (mesh.IsDetailed) mesh.UsePaint(RuinColors.Stone).AddPanel(x, y, width, height);
        mesh.UsePaint(RuinColors.DeepStone).AddRectangle(x, y, innerWidth, innerHeight, protrusion: 0.13f);
        if (!mesh.IsDetailed) return; // the stones are too small to be seen from far away
        var spacing = innerWidth / stoneCount;
        var stoneRadius = 0.36f * MathF.Min(innerHeight, spacing);
        mesh.UsePaint(RuinColors.FadedRed);
        for (var i = 0; i < stoneCount; i++)
            mesh.AddDisc(new(x + (i + 0.5f) * spacing - innerWidth / 2, y, 0.15f), Vector3.UnitZ, stoneRadius, sideCount: 8);
    }

    public static void AddMask(this MeshBuilder mesh, float x, float y, float size) =>
        mesh.WithTransform(Matrix4x4.CreateScale(size, size, 1) * Matrix4x4.CreateTranslation(x, y, 0), () =>
        {
            mesh.UsePaint(RuinColors.DeepStone).AddRectangle(0, 0, width: 1, height: 0.86f);
            mesh.UsePaint(RuinColors.FadedRed).AddRectangle(0, 0.32f, width: 1.12f, height: 0.16f, protrusion: 0.1f); // headband
            mesh.UsePaint(RuinColors.PaleStone);
            mesh.AddRectangle(0, -0.02f, width: 0.16f, height: 0.44f, protrusion: 0.14f); // nose
            mesh.AddRectangle(0, -0.2f, width: 0.74f, height: 0.08f, protrusion: 0.11f); // lip
            foreach (var toothX in new[] { -0.42f, -0.14f, 0.14f, 0.42f })
                mesh.AddRectangle(toothX, -0.32f, width: 0.12f, height: 0.14f, protrusion: 0.1f);
            foreach (var eyeX in new[] { -0.26f, 0.26f })
            {
                mesh.UsePaint(RuinColors.PaleStone).AddRectangle(eyeX, 0.08f, width: 0.3f, height: 0.22f, protrusion: 0.1f);
                mesh.UsePaint(RuinColors.Dark).AddRectangle(eyeX * 0.9f, 0.06f, width: 0.14f, height: 0.12f, protrusion: 0.13f);
            }
        });

    public static void AddStepPattern(this MeshBuilder mesh, float x, float y)
    {
        mesh.AddRectangle(x, y - 0.3f, width: 2, height: 0.4f);
        mesh.AddRectangle(x, y + 0.15f, width: 1, height: 0.5f);
    }

    /// <summary>Adds plants that hang over an edge, in front of a wall that faces along z.</summary>
    public static void AddCreeper(this MeshBuilder mesh, float x, float topHeight, float wallZ, float width, float length)
    {
        const int strandCount = 3;
        for (var i = 0; i < strandCount; i++)
        {
            var left = x + (i - strandCount / 2f) * width / strandCount;
            var hangingLength = length * (0.5f + 0.5f * Noise.GetValue(i, (int)(x * 9)));
            AddStrand(left, right: left + width / strandCount, hangingLength, RuinColors.Vine.Shade(0.9f + 0.12f * i));
        }

        // adds a strand that is folded along its middle, and begins on top of the wall
        void AddStrand(float left, float right, float hangingLength, Color color)
        {
            Vector3 start = new(left, topHeight + 0.1f, wallZ + 0.12f), end = new(right, topHeight + 0.1f, wallZ + 0.12f);
            Vector3 fold = (start + end) / 2 - Vector3.UnitZ * 0.1f, tip = new((left + right) / 2, topHeight - hangingLength, wallZ + 0.2f);
            mesh.UseFlatPaint(color.Shade(0.86f)).AddTriangle(start, fold, tip);
            mesh.UseFlatPaint(color.Shade(1.1f)).AddTriangle(fold, end, tip);
            mesh.UseFlatPaint(color).AddTriangle(end, start, tip); // the back of the plant
            mesh.AddQuad( // the part on top of the wall
                new(left, topHeight + 0.12f, wallZ - 1.1f), new(right, topHeight + 0.12f, wallZ - 1.1f),
                new(right, topHeight + 0.1f, wallZ + 0.14f), new(left, topHeight + 0.1f, wallZ + 0.14f));
        }
    }
}
