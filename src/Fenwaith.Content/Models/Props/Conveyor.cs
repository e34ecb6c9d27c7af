namespace Fenwaith.Content;

/// <summary>The conveyor of a mine, which is high enough to drive below. It runs along z.</summary>
internal static class Conveyor
{
    public const float PieceLength = 24;

    /// <summary>Height in metres of the surface on which the conveyor carries its load.</summary>
    public const float BeltTopHeight = BeltHeight + BeltThickness / 2;

    private const float BeltHeight = 9.4f, BeltThickness = 0.6f, RailX = 1.5f;

    public static void AddPiece(MeshBuilder mesh, Color paint)
    {
        mesh.UsePaint(paint);
        foreach (var x in new[] { -RailX, RailX }) mesh.AddBox(new(x, BeltHeight, 0), new(0.4f, 1.3f, PieceLength));
        mesh.UsePaint(PropColors.Rubber).AddBox(new(0, BeltHeight, 0), new(2.7f, BeltThickness, PieceLength));
        AddLegs(mesh);
        foreach (var degrees in new[] { Facing.Front, Facing.Back })
            mesh.AddToWall(new(degrees, 0.2f), AddBraces);

        // adds a horizontal bar and two crossed ones between the legs
        void AddBraces()
        {
            const float length = 4.4f, width = 0.3f;
            const float tilt = 0.85f; // of the crossed bars, in radians
            mesh.UsePaint(paint).AddRectangle(0, 0.9f, length, width);
            mesh.UsePaint(PropColors.Steel.Shade(1.1f));
            foreach (var angle in new[] { -tilt, tilt })
                mesh.WithTransform(Matrix4x4.CreateRotationZ(angle) * Matrix4x4.CreateTranslation(0, 2.7f, 0),
                    () => mesh.AddRectangle(0, 0, width, length));
        }
    }

    /// <summary>Adds the legs of the conveyor. Vehicles and shells pass through everything else.</summary>
    public static void AddLegs(MeshBuilder mesh)
    {
        mesh.UsePaint(PropColors.Steel);
        mesh.WithMirroredCopy(() => Beam.Add(mesh, new(3, -0.6f, 0), new(1.3f, BeltHeight, 0), width: 0.6f));
        mesh.AddBox(new(0, 4.6f, 0), new(4.2f, 0.4f, 0.5f));
        // a wall between the legs, so that no vehicle gets stuck there
        mesh.UsePaint(PropColors.Steel.Shade(0.85f)).AddBox(new(0, 2, 0), new(5.8f, 5.2f, 0.4f), taper: 0.72f);
    }

    public static void AddHopper(MeshBuilder mesh, Color paint)
    {
        const float baseWidth = 4.4f;
        mesh.UsePaint(paint).AddBox(new(0, BeltHeight + 1.2f, 0), new(5, 5, 7.4f), bevel: 0.2f, taper: 0.9f);
        // the base reaches down to the ground, so that no vehicle gets stuck below the hopper
        mesh.UsePaint(PropColors.Steel).AddBox(new(0, 3, 0), new(baseWidth, 11, 6.6f), bevel: 0.2f);
        mesh.UsePaint(PropColors.Rubber).AddBox(new(0, BeltTopHeight + 0.9f, 3.7f), new(2.8f, 2.2f, 0.1f)); // opening
        foreach (var degrees in new[] { Facing.Right, Facing.Left })
            mesh.AddSmallPartsToWall(new(degrees, baseWidth / 2), AddSideDetails);

        void AddSideDetails()
        {
            mesh.UsePaint(PropColors.Steel.Shade(1.1f));
            foreach (var x in new[] { -2.4f, 2.4f }) mesh.AddRib(x, bottom: -1, top: 8.1f);
            mesh.AddStripes(0, 7.4f, width: 4, height: 0.6f, paint);
            mesh.AddVent(0, 4.6f, width: 2.2f, height: 1.6f, PropColors.Steel);
        }
    }
}
