namespace Fenwaith.Content;

/// <summary>The building in which the mine's rock is crushed. It stands on the origin, and the rock comes from +z.</summary>
internal sealed class Crusher(MeshBuilder mesh, Color paint)
{
    // the ground floor, whose walls reach into the ground, for slopes
    private const float Width = 11, Length = 12, WallTop = 10.5f, FoundationDepth = 2.5f;

    // the gate and the door, both in the back wall
    private const float GateX = -1.6f, GateWidth = 4.6f, DoorX = 3.6f;

    public void AddParts()
    {
        const float centreHeight = (WallTop - FoundationDepth) / 2;
        mesh.UsePaint(PropColors.Cabin).AddBox(new(0, centreHeight, 0), new(Width, WallTop + FoundationDepth, Length), bevel: 0.3f);
        mesh.UsePaint(paint);
        mesh.AddBox(new(0, WallTop + 0.7f, 0), new(Width + 1, 1.6f, Length + 1), bevel: 0.5f); // roof
        mesh.AddBox(new(0, WallTop + 4.5f, -1), new(5, 6.2f, 6), bevel: 0.3f, taper: 1.25f); // funnel
        mesh.UsePaint(PropColors.Glass).AddBox(new(0, 7.4f, 0), new(Width + 0.1f, 1.3f, 9)); // windows
        mesh.UsePaint(PropColors.Rubber).AddBox(new(0, 1.4f, Length / 2 + 0.02f), new(5, 6.8f, 0.1f)); // opening for the rock
        mesh.AddToWall(new(Facing.Back, Length / 2), AddGate);
        mesh.AddSmallPartsToWall(new(Facing.Back, Length / 2), AddBackDetails);
        mesh.AddSmallPartsToWall(new(-Facing.Right, Width / 2), () => AddSideDetails(ladderX: -5.2f));
        mesh.AddSmallPartsToWall(new(Facing.Right, Width / 2), () => AddSideDetails(ladderX: 5.2f));
    }

    private void AddGate()
    {
        mesh.UsePaint(paint).AddPanel(GateX, 1.6f, width: 5.4f, height: 6.4f);
        mesh.UsePaint(PropColors.Steel).AddRectangle(GateX, 1.4f, GateWidth, height: 5.8f, protrusion: 0.13f);
    }

    private void AddBackDetails()
    {
        mesh.UsePaint(PropColors.Steel.Shade(0.8f));
        for (var i = 0; i < 4; i++) mesh.AddRectangle(GateX, 0.5f + i, GateWidth, height: 0.1f, protrusion: 0.15f); // the gate's slats
        mesh.AddStripes(GateX, 5.4f, width: 5.4f, height: 0.5f, paint);
        mesh.AddDoor(DoorX, footHeight: 0, PropColors.Steel, paint);
        mesh.AddVent(DoorX, 8.4f, width: 2.4f, height: 1.3f, PropColors.Steel);
        AddHammerSign(new(DoorX, 4.9f, 0));
    }

    private void AddSideDetails(float ladderX)
    {
        mesh.UsePaint(PropColors.Cabin.Shade(0.86f));
        foreach (var x in new[] { -3.9f, -1.8f, 1.8f, 3.9f }) mesh.AddRib(x, bottom: -1, top: 6.4f);
        mesh.AddLadder(ladderX, bottom: 0, top: 10.2f, PropColors.Steel);
        mesh.AddVent(0, 3.6f, width: 2.3f, height: 1.6f, PropColors.Steel);
    }

    private void AddHammerSign(Vector3 position)
    {
        mesh.UsePaint(PropColors.Steel).AddDisc(position + 0.06f * Vector3.UnitZ, Vector3.UnitZ, radius: 1.05f, sideCount: 8);
        mesh.UsePaint(paint);
        foreach (var angle in new[] { -0.8f, 0.8f })
            mesh.WithTransform(Matrix4x4.CreateRotationZ(angle) * Matrix4x4.CreateTranslation(position), () =>
            {
                mesh.AddRectangle(0, -0.1f, width: 0.14f, height: 1.4f, protrusion: 0.09f); // handle
                mesh.AddRectangle(0, 0.5f, width: 0.6f, height: 0.28f, protrusion: 0.12f); // head
            });
    }
}
