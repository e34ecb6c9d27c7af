namespace Fenwaith.Content;

/// <summary>
/// The building at the end of the mine's conveyor, where the rock is crushed. It stands at y = 0 around the origin, and the rock comes from
/// +z.
/// </summary>
internal sealed class Crusher(MeshBuilder mesh, Color paint)
{
    // the ground floor
    private const float Width = 11, Length = 12;

    private const float GateX = -1.6f, GateWidth = 4.6f, DoorX = 3.6f;

    public static void AddTo(MeshBuilder mesh, Color paint) => new Crusher(mesh, paint).AddParts();

    private void AddParts()
    {
        mesh.UsePaint(PropColors.Cabin).AddBox(new(0, 4, 0), new(Width, 13, Length), 0.3f); // deep enough for the slope on which it stands
        mesh.UsePaint(paint);
        mesh.AddBox(new(0, 11.2f, 0), new(Width + 1, 1.6f, Length + 1), 0.5f); // roof
        mesh.AddBox(new(0, 15, -1), new(5, 6.2f, 6), 0.3f, 1.25f); // funnel
        mesh.UsePaint(PropColors.Glass).AddBox(new(0, 7.4f, 0), new(Width + 0.1f, 1.3f, 9)); // windows
        mesh.UsePaint(PropColors.Rubber).AddBox(new(0, 1.4f, Length / 2 + 0.02f), new(5, 6.8f, 0.1f)); // opening for the rock
        mesh.AddToWall(180, Length / 2, AddGate, isLarge: true);
        mesh.AddToWall(180, Length / 2, AddFrontDetails);
        foreach (var side in new[] { -1, 1 }) mesh.AddToWall(side * 90, Width / 2, () => AddSideDetails(side));
    }

    private void AddGate()
    {
        mesh.UsePaint(paint).AddPanel(GateX, 1.6f, 5.4f, 6.4f);
        mesh.UsePaint(PropColors.Steel).AddRectangle(GateX, 1.4f, GateWidth, 5.8f, 0.13f);
    }

    private void AddFrontDetails()
    {
        mesh.UsePaint(PropColors.Steel.Shade(0.8f));
        for (var i = 0; i < 4; i++) mesh.AddRectangle(GateX, 0.5f + i, GateWidth, 0.1f, 0.15f); // the gate's slats
        mesh.AddStripes(GateX, 5.4f, 5.4f, 0.5f, paint);
        mesh.AddDoor(DoorX, 0, PropColors.Steel, paint);
        mesh.AddVent(DoorX, 8.4f, 2.4f, 1.3f, PropColors.Steel);
        AddHammerSign(new(DoorX, 4.9f, 0));
    }

    private void AddSideDetails(int side)
    {
        mesh.UsePaint(PropColors.Cabin.Shade(0.86f));
        foreach (var x in new[] { -3.9f, -1.8f, 1.8f, 3.9f }) mesh.AddRib(x, -1, 6.4f);
        mesh.AddLadder(side * 5.2f, 0, 10.2f, PropColors.Steel);
        mesh.AddVent(0, 3.6f, 2.3f, 1.6f, PropColors.Steel);
    }

    /// <summary>Adds a sign with crossed hammers.</summary>
    private void AddHammerSign(Vector3 position)
    {
        mesh.UsePaint(PropColors.Steel).AddDisc(position + 0.06f * Vector3.UnitZ, Vector3.UnitZ, 1.05f, 8);
        mesh.UsePaint(paint);
        foreach (var angle in new[] { -0.8f, 0.8f })
            mesh.WithTransform(Matrix4x4.CreateRotationZ(angle) * Matrix4x4.CreateTranslation(position), () =>
            {
                mesh.AddRectangle(0, -0.1f, 0.14f, 1.4f, 0.09f); // handle
                mesh.AddRectangle(0, 0.5f, 0.6f, 0.28f, 0.12f); // head
            });
    }
}
