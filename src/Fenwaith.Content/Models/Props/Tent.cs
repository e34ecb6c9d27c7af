namespace Fenwaith.Content;

/// <summary>A tent with an open front, and crates beside it. It is centred on the origin, stands at y = 0, and is open along x.</summary>
internal static class Tent
{
    private const float HalfWidth = 2.6f;

    public static void AddTo(MeshBuilder mesh, Color clothColor, Color accentColor)
    {
        mesh.UsePaint(clothColor).AddPlate(startX: -HalfWidth, endX: HalfWidth, chamfer: 0.06f,
            new SidePoint(2.42f, -0.9f), new(2.1f, 0.7f), new(0, 2.9f), new(-2.1f, 0.7f), new(-2.42f, -0.9f));
        mesh.UsePaint(accentColor).AddPlate(startX: -0.5f, endX: 0.5f, chamfer: 0.02f, // a stripe across the roof
            new SidePoint(2.48f, -0.9f), new(2.16f, 0.72f), new(0, 2.98f), new(-2.16f, 0.72f), new(-2.48f, -0.9f));
        mesh.UsePaint(PropColors.Opening);
        foreach (var x in new[] { -HalfWidth, HalfWidth }) mesh.AddBox(new(x, 0.5f, 0), new(0.08f, 2.3f, 1.76f), taper: 0.42f);
        AddCrates(mesh);
    }

    private static void AddCrates(MeshBuilder mesh)
    {
        mesh.UsePaint(0xA9814F);
        mesh.AddBox(new(4, 0.1f, 1.1f), new(1.2f, 1.9f, 1.2f), bevel: 0.08f);
        mesh.AddBox(new(3.9f, 0.05f, -0.5f), new(1, 1.7f, 1.3f), bevel: 0.08f);
        mesh.AddBox(new(4, 1.4f, 0.9f), new(0.9f, 0.7f, 0.9f), bevel: 0.06f);
    }
}
