namespace Fenwaith.Content;

/// <summary>Columns of basalt, glowing cracks and small craters. Each stands on the origin.</summary>
internal static class VolcanicRocks
{
    /// <summary>Adds six-sided columns of cooled lava, which are highest in the middle.</summary>
    /// <param name="ringCount">Number of rings of columns around the one in the middle.</param>
    /// <param name="heightDrop">How much lower the outermost columns are, from 0 to 1.</param>
    public static void AddColumns(
        MeshBuilder mesh, int seed, Color color, Color topColor, int ringCount = 2, float height = 5, float heightDrop = 0.8f)
    {
        // The columns form a hexagonal grid, whose axes q and r enclose an angle of 60 degrees.
        // rowSpacing is the height of an equilateral triangle whose sides are as long as columnSpacing
        const float columnSpacing = 1.04f, rowSpacing = 0.9f;
        for (var q = -ringCount; q <= ringCount; q++)
            for (var r = -ringCount; r <= ringCount; r++)
            {
                // steps from the column in the middle
                var distance = Math.Max(Math.Abs(q + r), Math.Max(Math.Abs(q), Math.Abs(r)));
                if (distance > ringCount) continue;
                var (noiseX, noiseY) = (q + 9, r + 9); // another pair of numbers for each column
                var averageHeight = height * (1 - distance / (ringCount + 0.5f) * heightDrop);
                var columnHeight = averageHeight * (0.75f + 0.5f * Noise.GetValue(noiseX, noiseY, seed));
                var position = new Vector3((q + r * 0.5f) * columnSpacing, 0, r * rowSpacing);
                AddColumn(position, columnHeight, color.Shade(0.86f + 0.28f * Noise.GetValue(noiseX, noiseY, seed + 1)));
            }

        void AddColumn(Vector3 position, float columnHeight, Color sideColor) =>
            mesh.UseFlatPaint(topColor).AddLathe(position, Vector3.UnitY, sideCount: 6,
                new Ring(Distance: -1, Radius: 0.6f, sideColor), new(columnHeight - 0.12f, 0.6f), new(columnHeight, 0.5f));
    }

    /// <summary>Adds a glowing crack along x: a zigzag of thin quads just above the ground.</summary>
    public static void AddCrack(MeshBuilder mesh, int seed, Color color)
    {
        const int segmentCount = 6;
        Vector3 position = new(-3, 0, 0);
        mesh.UseGlow(color, glow: 0.85f);
        for (var i = 0; i < segmentCount; i++)
        {
            var nextPosition = position
                + new Vector3(0.8f + 0.5f * Noise.GetValue(i, 1, seed), 0, (Noise.GetValue(i, 2, seed) - 0.5f) * 2.2f);
            float halfWidth = GetHalfWidth(i), nextHalfWidth = GetHalfWidth(i + 1);
            mesh.AddQuad(GetSidePoint(position, -halfWidth), GetSidePoint(nextPosition, -nextHalfWidth),
                GetSidePoint(nextPosition, nextHalfWidth), GetSidePoint(position, halfWidth));
            position = nextPosition;
        }

        // the crack is widest in the middle, blunt at its start, and pointed at its end
        static float GetHalfWidth(int i)
        {
            const float bluntness = 0.2f, length = segmentCount + bluntness;
            return 0.17f * MathF.Sin(MathF.PI * MathF.Min(i + bluntness, length) / length);
        }

        static Vector3 GetSidePoint(Vector3 position, float offset) => position + new Vector3(0, 0.05f, offset);
    }

    public static void AddCrater(MeshBuilder mesh, int seed, Color[] colors, Color lavaColor)
    {
        const float height = 0.85f;
        new LayeredRock(seed, Radius: 1, height, LayerCount: 3)
        {
            Colors = colors, TopColor = lavaColor, Roughness = 0.3f, Taper = 0.62f,
        }.AddTo(mesh);
        mesh.UseGlow(lavaColor, glow: 0.95f);
        mesh.AddLathe(new(0, height + 0.01f, 0), Vector3.UnitY, sideCount: 7, new Ring(-0.1f, 0.3f), new(0.03f, 0.24f));
    }
}
