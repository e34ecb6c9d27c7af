namespace Fenwaith.Content;

/// <summary>The gate at the far end of the hangar. The evening sky is visible above its leaves.</summary>
internal static class HallGate
{
    private const int LeafCount = 6;
    private const float LeafWidth = 5, HalfOpeningWidth = LeafCount * LeafWidth / 2, FirstLeafX = LeafWidth / 2 - HalfOpeningWidth;

    private const float LeafHeight = 5.6f, OpeningHeight = 3.8f; // the opening is above the leaves

    public static void Add(MeshBuilder hall)
    {
        AddEveningSky(hall);
        AddHills(hall);
        AddLeaves(hall);
        AddFrame(hall);
    }

    private static void AddEveningSky(MeshBuilder hall)
    {
        const int bandCount = 16;
        const float z = HallPlan.BackZ - 0.05f;
        const float centreFraction = 0.45f; // of the sky's height, where it has the centre colour
        Color bottomColor = 0xFFE0B0, centreColor = 0xF6B48C, topColor = 0x8E8DB8;
        for (var i = 0; i < bandCount; i++)
        {
            var fraction = (i + 0.5f) / bandCount;
            var color = fraction < centreFraction
                ? bottomColor.Mix(centreColor, fraction / centreFraction)
                : centreColor.Mix(topColor, (fraction - centreFraction) / (1 - centreFraction));
            hall.UseGlow(color, glow: 0.85f);
            var (bottomY, topY) = (LeafHeight + OpeningHeight * i / bandCount, LeafHeight + OpeningHeight * (i + 1) / bandCount);
            hall.AddQuad(
                new(-HalfOpeningWidth, bottomY, z), new(HalfOpeningWidth, bottomY, z),
                new(HalfOpeningWidth, topY, z), new(-HalfOpeningWidth, topY, z));
        }
    }

    private static void AddHills(MeshBuilder hall)
    {
        const int count = 7;
        const float z = HallPlan.BackZ - 0.08f; // in front of the sky
        const float firstX = -13, spacing = 4.2f, footY = LeafHeight - 0.1f;
        hall.UseGlow(0xC98A78, glow: 0.7f);
        for (var i = 0; i < count; i++)
        {
            var x = firstX + i * spacing;
            var topY = LeafHeight + (0.5f + 0.9f * Noise.GetValue(i, 3));
            hall.AddQuad(new(x - 2.6f, footY, z), new(x + 2.4f, footY, z), new(x + 1.3f, topY, z), new(x - 1.5f, topY, z));
        }
    }

    private static void AddLeaves(MeshBuilder hall)
    {
        const float leafZ = HallPlan.BackZ - 0.3f, leafThickness = 0.5f;
        hall.UsePaint(0x55627D);
        for (var i = 0; i < LeafCount; i++)
        {
            var size = new Vector3(LeafWidth - 0.3f, LeafHeight, leafThickness);
            hall.AddBox(new(FirstLeafX + i * LeafWidth, LeafHeight / 2, leafZ), size, bevel: 0.12f);
        }
        hall.AddToWall(new Wall(Degrees: 180, Distance: -HallPlan.BackZ + 0.55f), () => // the front of the leaves
        {
            for (var i = 0; i < LeafCount; i++)
                foreach (var y in new[] { 1.9f, 3.9f }) hall.AddPanel(FirstLeafX + i * LeafWidth, y, width: 3.9f, height: 1.5f);
            AddWarningStripes(hall);
        });
    }

    private static void AddWarningStripes(MeshBuilder hall)
    {
        const float spacing = LeafWidth / 2, width = 1.2f, firstX = -HalfOpeningWidth + width;
        hall.UseFlatPaint(0xFFB938);
        for (var i = 0; i < 2 * LeafCount; i++) hall.AddRectangle(firstX + i * spacing, 0.35f, width, height: 0.5f);
    }

    private static void AddFrame(MeshBuilder hall)
    {
        const float thickness = 0.8f, height = 10, z = HallPlan.BackZ - thickness / 2;
        hall.UsePaint(0x39445C);
        hall.AddBox(new(0, height - 0.3f, z), new(2 * HalfOpeningWidth + 1, 0.7f, thickness), bevel: 0.1f);
        hall.WithMirroredCopy(() =>
            hall.AddBox(new(HalfOpeningWidth + thickness / 2, height / 2, z), new(thickness, height, thickness), bevel: 0.1f));
    }
}
