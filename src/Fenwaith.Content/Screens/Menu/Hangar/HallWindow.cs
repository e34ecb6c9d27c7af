namespace Fenwaith.Content;

/// <summary>A window high up in a wall of the hangar, with a view of the evening sky.</summary>
internal static class HallWindow
{
    private static readonly Color _duskColor = 0xA87C7C, _nightColor = 0x5E5C82;

    public static void AddWindow(this MeshBuilder hall)
    {
        const float bottomY = 7.9f, topY = 9.7f, height = topY - bottomY, centreY = (bottomY + topY) / 2;
        const float paneSpacing = 1.62f, paneWidth = 1.46f;
        hall.UsePaint(HallPlan.RibColor).AddRectangle(0, centreY, width: 5.2f, height + 0.4f);
        var firstVertex = hall.Vertices.Count;
        hall.UseGlow(Color.White, glow: 0.5f);
        foreach (var x in new[] { -paneSpacing, 0, paneSpacing }) hall.AddRectangle(x, centreY, paneWidth, height, protrusion: 0.1f);
        hall.Repaint(firstVertex, static vertex => _duskColor.Mix(_nightColor, (vertex.Position.Y - bottomY) / height));
    }
}
