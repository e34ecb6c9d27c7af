/*
 * Builds a ten-sided tube that lies along x, centred on the origin, with three windows at the back
 * (-z) and a hatch at the front. AddTo makes the level module, and AddFallen runs the same steps
 * inside a tilting transform before it adds snow. Both write to the caller's mesh, so the paint in
 * use changes for whatever is added next.
 */
namespace Fenwaith.Content;

/// <summary>A tube-shaped part of the old station, with windows and a hatch. It is 12 m long along x.</summary>
internal static class StationModule
{
    private const float HalfLength = 6, Radius = 3.1f;
    /// <summary>
    /// From the axis to the middle of a flat side: 3.1 * cos(18°) is about 2.95. Adjust it together
    /// with Radius or the side count of the tube.
    /// </summary>
    private const float WallZ = 2.95f;

    public static void AddTo(MeshBuilder mesh)
    {
        AddTube(mesh);
        mesh.UsePaint(PropColors.Glass);
        for (var i = 0; i < 3; i++) mesh.AddBox(new(-2.8f + i * 2.6f, 0.5f, -WallZ), new(1.3f, 1.1f, 0.3f));
        mesh.AddToWall(new(Facing.Front, WallZ), () => AddHatch(mesh));
        mesh.AddSmallPartsToWall(new(Facing.Front, WallZ),
            () => mesh.UsePaint(PropColors.Steel).AddDisc(new(0, 0, 0.1f), Vector3.UnitZ, radius: 0.4f, sideCount: 8));
    }

    public static void AddFallen(MeshBuilder mesh)
    {
        // The tilt comes before the lift. It lowers the end at x = -6 by about 0.6 m, where the
        // snow lies, which is added outside the transform and so stays level.
        mesh.WithTransform(Matrix4x4.CreateRotationZ(0.1f) * Matrix4x4.CreateTranslation(0, 1.5f, 0), () => AddTo(mesh));
        mesh.UseFlatPaint(StationColors.Snow).AddBall(new(-4, 0, -1.5f), new(4.4f, 1.8f, 4), 1);
    }

    private static void AddTube(MeshBuilder mesh)
    {
        mesh.UsePaint(StationColors.White).AddLathe(new(-HalfLength, 0, 0), Vector3.UnitX, sideCount: 10,
            new Ring(Distance: 0, Radius: 0, StationColors.Dark), new(0, 2.4f), new(0.6f, Radius, StationColors.Orange), new(1.8f, Radius),
            new(6, Radius), new(10.2f, Radius), new(10.8f, Radius, StationColors.Orange), new(12, Radius), new(12.05f, 2.6f));
        mesh.UsePaint(StationColors.Dark).AddDisc(new(HalfLength + 0.08f, 0, 0), Vector3.UnitX, radius: 2.5f, sideCount: 8); // the open end
    }

    private static void AddHatch(MeshBuilder mesh)
    {
        mesh.UsePaint(StationColors.Orange).AddDisc(new(0, 0, 0.06f), Vector3.UnitZ, radius: 0.85f, sideCount: 8);
        mesh.UsePaint(PropColors.Glass);
        foreach (var x in new[] { -2.6f, 2.6f }) mesh.AddRectangle(x, 0.2f, width: 1.2f, height: 0.9f);
    }
}
