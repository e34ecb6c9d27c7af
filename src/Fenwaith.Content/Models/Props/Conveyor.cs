namespace Fenwaith.Content;

/// <summary>
/// Builds the conveyor of an open-pit mine, and the buildings at its end. They stand at y = 0, and the conveyor runs along z.
/// </summary>
public static class Conveyor
{
    /// <summary>Length in metres of one piece of conveyor.</summary>
    public const float PieceLength = 24;

    /// <summary>Height in metres of the surface on which the conveyor carries its load.</summary>
    public const float BeltTopHeight = BeltHeight + 0.3f;

    private const float BeltHeight = 9.4f;

    private static readonly Color _wallColor = 0xE9E4DA;

    /// <summary>Adds one piece of the conveyor, which is high enough to drive below.</summary>
    public static void AddPiece(MeshBuilder mesh, Color paint)
    {
        mesh.UsePaint(paint);
        foreach (var x in new[] { -1.5f, 1.5f }) mesh.AddBox(new(x, BeltHeight, 0), new(0.4f, 1.3f, PieceLength));
        mesh.UsePaint(PropColors.Rubber).AddBox(new(0, BeltHeight, 0), new(2.7f, 0.6f, PieceLength));
        AddPieceCollider(mesh);
        foreach (var degrees in new[] { 0, 180 }) mesh.AddToWall(degrees, 0.2f, AddBraces, isLarge: true);

        // adds a horizontal bar and two crossed ones between the legs
        void AddBraces()
        {
            mesh.UsePaint(paint).AddRectangle(0, 0.9f, 4.4f, 0.3f);
            mesh.UsePaint(PropColors.Steel.Shade(1.1f));
            foreach (var angle in new[] { -0.85f, 0.85f })
                mesh.WithTransform(Matrix4x4.CreateRotationZ(angle) * Matrix4x4.CreateTranslation(0, 2.7f, 0),
                    () => mesh.AddRectangle(0, 0, 0.3f, 4.4f));
        }
    }

    /// <summary>Adds the legs of the conveyor, which stop vehicles and shells.</summary>
    public static void AddPieceCollider(MeshBuilder mesh)
    {
        mesh.UsePaint(PropColors.Steel);
        mesh.WithMirroredCopy(() => Industry.AddBeam(mesh, new(3, -0.6f, 0), new(1.3f, BeltHeight, 0), 0.6f));
        mesh.AddBox(new(0, 4.6f, 0), new(4.2f, 0.4f, 0.5f));
        // closes the gap between the legs
        mesh.UsePaint(PropColors.Steel.Shade(0.85f)).AddBox(new(0, 2, 0), new(5.8f, 5.2f, 0.4f), taper: 0.72f);
    }

    /// <summary>Adds the hopper that catches the rock at the end of the conveyor.</summary>
    public static void AddHopper(MeshBuilder mesh, Color paint)
    {
        const float baseWidth = 4.4f;
        mesh.UsePaint(paint).AddBox(new(0, BeltHeight + 1.2f, 0), new(5, 5, 7.4f), 0.2f, 0.9f);
        // the base reaches down to the ground, so that no vehicle gets stuck below the hopper
        mesh.UsePaint(PropColors.Steel).AddBox(new(0, 3, 0), new(baseWidth, 11, 6.6f), 0.2f);
        mesh.UsePaint(PropColors.Rubber).AddBox(new(0, BeltTopHeight + 0.9f, 3.7f), new(2.8f, 2.2f, 0.1f)); // opening
        foreach (var degrees in new[] { 90, 270 }) mesh.AddToWall(degrees, baseWidth / 2, AddSideDetails);

        void AddSideDetails()
        {
            mesh.UsePaint(PropColors.Steel.Shade(1.1f));
            foreach (var x in new[] { -2.4f, 2.4f }) mesh.AddRib(x, -1, 8.1f);
            mesh.AddStripes(0, 7.4f, 4, 0.6f, paint);
            mesh.AddVent(0, 4.6f, 2.2f, 1.6f, PropColors.Steel);
        }
    }

    /// <summary>Adds the building at the end of the conveyor, where the rock is crushed.</summary>
    public static void AddCrusher(MeshBuilder mesh, Color paint)
    {
        const float width = 11, length = 12; // of the ground floor
        const float gateX = -1.6f, gateWidth = 4.6f, doorX = 3.6f;
        mesh.UsePaint(_wallColor).AddBox(new(0, 4, 0), new(width, 13, length), 0.3f); // deep enough for the slope on which it stands
        mesh.UsePaint(paint);
        mesh.AddBox(new(0, 11.2f, 0), new(width + 1, 1.6f, length + 1), 0.5f); // roof
        mesh.AddBox(new(0, 15, -1), new(5, 6.2f, 6), 0.3f, 1.25f); // funnel
        mesh.UsePaint(PropColors.Glass).AddBox(new(0, 7.4f, 0), new(width + 0.1f, 1.3f, 9));
        mesh.UsePaint(PropColors.Rubber).AddBox(new(0, 1.4f, length / 2 + 0.02f), new(5, 6.8f, 0.1f));
        mesh.AddToWall(180, length / 2, AddGate, isLarge: true);
        mesh.AddToWall(180, length / 2, AddFrontDetails);
        foreach (var side in new[] { -1, 1 }) mesh.AddToWall(side * 90, width / 2, () => AddSideDetails(side));

        void AddGate()
        {
            mesh.UsePaint(paint).AddPanel(gateX, 1.6f, 5.4f, 6.4f);
            mesh.UsePaint(PropColors.Steel).AddRectangle(gateX, 1.4f, gateWidth, 5.8f, 0.13f);
        }

        void AddFrontDetails()
        {
            mesh.UsePaint(PropColors.Steel.Shade(0.8f));
            for (var i = 0; i < 4; i++) mesh.AddRectangle(gateX, 0.5f + i, gateWidth, 0.1f, 0.15f);
            mesh.AddStripes(gateX, 5.4f, 5.4f, 0.5f, paint);
            mesh.AddDoor(doorX, 0, PropColors.Steel, paint);
            mesh.AddVent(doorX, 8.4f, 2.4f, 1.3f, PropColors.Steel);
            AddHammerSign(mesh, new(doorX, 4.9f, 0), paint);
        }

        void AddSideDetails(int side)
        {
            mesh.UsePaint(_wallColor.Shade(0.86f));
            foreach (var x in new[] { -3.9f, -1.8f, 1.8f, 3.9f }) mesh.AddRib(x, -1, 6.4f);
            mesh.AddLadder(side * 5.2f, 0, 10.2f, PropColors.Steel);
            mesh.AddVent(0, 3.6f, 2.3f, 1.6f, PropColors.Steel);
        }
    }

    /// <summary>Adds a sign with crossed hammers.</summary>
    private static void AddHammerSign(MeshBuilder mesh, Vector3 position, Color paint)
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
