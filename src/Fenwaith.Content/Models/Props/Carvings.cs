namespace Fenwaith.Content;

/// <summary>Carvings in the walls of ruins, and plants that hang over them. X runs along the wall and y up, both in metres.</summary>
internal static class Carvings
{
    /// <summary>Adds a frame with a row of round stones in it.</summary>
    public static void AddFrieze(this MeshBuilder mesh, float x, float y, float width, float height, int stoneCount)
    {
        const float frameWidth = 0.5f;
        var (innerWidth, innerHeight) = (width - frameWidth, height - frameWidth);
        if (mesh.HasBevels) mesh.UsePaint(RuinColors.Stone[0]).AddPanel(x, y, width, height);
        mesh.UsePaint(RuinColors.DeepStone).AddRectangle(x, y, innerWidth, innerHeight, 0.13f);
        if (!mesh.HasBevels) return;
        var spacing = innerWidth / stoneCount;
        var stoneRadius = 0.36f * MathF.Min(innerHeight, spacing);
        mesh.UsePaint(RuinColors.FadedRed);
        for (var i = 0; i < stoneCount; i++)
            mesh.AddDisc(new(x + (i + 0.5f) * spacing - innerWidth / 2, y, 0.15f), Vector3.UnitZ, stoneRadius, 8);
    }

    /// <summary>Adds a carved mask of the rain god.</summary>
    public static void AddMask(this MeshBuilder mesh, float x, float y, float size) =>
        mesh.WithTransform(Matrix4x4.CreateScale(size, size, 1) * Matrix4x4.CreateTranslation(x, y, 0), () =>
        {
            mesh.UsePaint(RuinColors.DeepStone).AddRectangle(0, 0, 1, 0.86f);
            mesh.UsePaint(RuinColors.FadedRed).AddRectangle(0, 0.32f, 1.12f, 0.16f, 0.1f); // headband
            mesh.UsePaint(RuinColors.Stone[2]);
            mesh.AddRectangle(0, -0.02f, 0.16f, 0.44f, 0.14f); // nose
            mesh.AddRectangle(0, -0.2f, 0.74f, 0.08f, 0.11f); // lip
            foreach (var toothX in new[] { -0.42f, -0.14f, 0.14f, 0.42f }) mesh.AddRectangle(toothX, -0.32f, 0.12f, 0.14f, 0.1f);
            foreach (var eyeX in new[] { -0.26f, 0.26f })
            {
                mesh.UsePaint(RuinColors.Stone[2]).AddRectangle(eyeX, 0.08f, 0.3f, 0.22f, 0.1f);
                mesh.UsePaint(RuinColors.Dark).AddRectangle(eyeX * 0.9f, 0.06f, 0.14f, 0.12f, 0.13f);
            }
        });

    /// <summary>Adds two steps of a stepped ornament, which runs along a beam.</summary>
    public static void AddStepPattern(this MeshBuilder mesh, float x, float y)
    {
        mesh.AddRectangle(x, y - 0.3f, 2, 0.4f);
        mesh.AddRectangle(x, y + 0.15f, 1, 0.5f);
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
            mesh.AddQuad(
                new(left, topHeight + 0.12f, wallZ - 1.1f), new(right, topHeight + 0.12f, wallZ - 1.1f),
                new(right, topHeight + 0.1f, wallZ + 0.14f), new(left, topHeight + 0.1f, wallZ + 0.14f));
        }
    }
}
