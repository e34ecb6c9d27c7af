namespace Fenwaith.Content;

/// <summary>The large numbers on the walls of the hangar.</summary>
internal static class WallNumbers
{
    /// <summary>The digits from 1 to 5, made of rectangles. The area is 2 units wide and 4 units high.</summary>
    private static readonly Dictionary<int, (float Left, float Bottom, float Right, float Top)[]> _digitShapes = new()
    {
        [1] = [(0.7f, 0, 1.4f, 4), (0.1f, 3.3f, 0.7f, 4)],
        [2] = [(0, 3.3f, 2, 4), (1.3f, 2.35f, 2, 3.3f), (0, 1.65f, 2, 2.35f), (0, 0.7f, 0.7f, 1.65f), (0, 0, 2, 0.7f)],
        [3] = [(0, 3.3f, 1.3f, 4), (1.3f, 0, 2, 4), (0.4f, 1.65f, 1.3f, 2.35f), (0, 0, 1.3f, 0.7f)],
        [4] = [(0, 1.4f, 0.7f, 4), (0.7f, 1.4f, 1.3f, 2.1f), (1.3f, 0, 2, 4)],
        [5] = [(0, 3.3f, 2, 4), (0, 2.35f, 0.7f, 3.3f), (0, 1.65f, 2, 2.35f), (1.3f, 0.7f, 2, 1.65f), (0, 0, 2, 0.7f)],
    };

    public static void AddLitNumber(this MeshBuilder hall, int number)
    {
        const float topY = 6.5f, halfWidth = 2.6f, wallDistance = 0.06f;
        hall.AddLamp(0, topY + 0.1f);
        var lampPosition = Vector3.Transform(new(0, topY, wallDistance), hall.Transform);
        var firstVertex = hall.Vertices.Count;
        hall.WithMirroredCopy(() => hall.UsePaint(HallPlan.WallColor).AddQuad(
            new(halfWidth, HallPlan.LowerWallHeight, wallDistance),
            new(0, HallPlan.LowerWallHeight, wallDistance),
            new(0, topY, wallDistance),
            new(halfWidth / 5, topY, wallDistance)));
        hall.Repaint(firstVertex, vertex =>
        {
            var lampDistance = Vector3.Distance(vertex.Position, lampPosition);
            return HallPlan.WallColor.Shade(0.9f).Mix(HallPlan.WarmLight, Math.Max(0.5f - lampDistance, 0));
        });
        hall.UseGlow(0xA89C92, glow: 0.3f);
        hall.AddNumber(number, y: 4.8f);
    }

    /// <summary>Paints a number on the wall. It is two metres high.</summary>
    public static void AddNumber(this MeshBuilder hall, int number, float y)
    {
        // Two units of a digit are one metre. X runs to the left on the wall, and to the right in the digits.
        foreach (var (left, bottom, right, top) in _digitShapes[number])
            hall.AddRectangle((1 - (left + right) / 2) / 2, y + ((bottom + top) / 2 - 2) / 2,
                width: (right - left) / 2, height: (top - bottom) / 2, protrusion: 0.26f);
    }
}
