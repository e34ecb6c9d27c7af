namespace Fenwaith.Content;

/// <summary>Walls, containers, tents, fuel tanks and domes of outposts. They reach below the ground, for slopes.</summary>
public static class OutpostBuildings
{
    /// <summary>Adds a wall of blocks with different heights.</summary>
    /// <param name="length">A multiple of 1.9, the length of a block.</param>
    public static void AddWall(MeshBuilder mesh, int seed, float length, Color color)
    {
        const float blockLength = 1.9f, gap = 0.04f, foundationDepth = 1.1f;
        for (var start = -length / 2; start < length / 2 - 0.1f; start += blockLength) // 0.1 m are left for rounding errors
        {
            var noiseX = (int)(start * 10); // another number for each block
            var height = 1.7f + 0.9f * Noise.GetValue(noiseX, 1, seed);
            var centre = new Vector3(start + blockLength / 2, height / 2 - foundationDepth / 2, 0);
            mesh.UsePaint(color.Shade(0.94f + 0.1f * Noise.GetValue(noiseX, 2, seed)))
                .AddBox(centre, new(blockLength - gap, height + foundationDepth, 0.62f), bevel: 0.09f);
        }
    }

    public static void AddContainer(MeshBuilder mesh, Color color)
    {
        const float width = 2.4f, length = 5.6f;
        mesh.UsePaint(color).AddBox(new(0, 1, 0), new(width, 3, length), bevel: 0.08f);
        mesh.AddToWall(new(Facing.Right, width / 2), AddRibs);
        mesh.AddToWall(new(Facing.Left, width / 2), AddRibs);
        mesh.AddToWall(new(Facing.Front, length / 2),
            () => mesh.UsePaint(PropColors.WhiteMarking).AddRectangle(0, 1.5f, width: 1.7f, height: 0.5f)); // label
        mesh.AddSmallPartsToWall(new(Facing.Back, length / 2), AddDoors);

        void AddRibs()
        {
            mesh.UsePaint(color.Shade(0.78f));
            for (var i = -3; i <= 3; i++) mesh.AddRectangle(0.8f * i, 1.4f, width: 0.34f, height: 1.7f);
        }

        void AddDoors()
        {
            const float centreHeight = 1.45f;
            mesh.UsePaint(color.Shade(0.6f)).AddRectangle(0, centreHeight, width: 0.1f, height: 1.8f); // the gap between the doors
            mesh.UsePaint(color.Shade(1.3f));
            foreach (var boltX in new[] { -0.8f, -0.32f, 0.32f, 0.8f }) mesh.AddRectangle(boltX, centreHeight, width: 0.1f, height: 1.7f);
        }
    }

    public static void AddTent(MeshBuilder mesh, Color clothColor, Color accentColor)
    {
        const float halfWidth = 2.6f;
        mesh.UsePaint(clothColor).AddPlate(startX: -halfWidth, endX: halfWidth, chamfer: 0.06f,
            new SidePoint(Z: 2.42f, Y: -0.9f), new(2.1f, 0.7f), new(0, 2.9f), new(-2.1f, 0.7f), new(-2.42f, -0.9f));
        mesh.UsePaint(accentColor).AddPlate(startX: -0.5f, endX: 0.5f, chamfer: 0.02f, // a stripe across the roof
            new SidePoint(2.48f, -0.9f), new(2.16f, 0.72f), new(0, 2.98f), new(-2.16f, 0.72f), new(-2.48f, -0.9f));
        mesh.UsePaint(PropColors.Opening);
        foreach (var x in new[] { -halfWidth, halfWidth }) mesh.AddBox(new(x, 0.5f, 0), new(0.08f, 2.3f, 1.76f), taper: 0.42f);
        AddCrates(mesh);
    }

    private static void AddCrates(MeshBuilder mesh)
    {
        mesh.UsePaint(0xA9814F);
        mesh.AddBox(new(4, 0.1f, 1.1f), new(1.2f, 1.9f, 1.2f), bevel: 0.08f);
        mesh.AddBox(new(3.9f, 0.05f, -0.5f), new(1, 1.7f, 1.3f), bevel: 0.08f);
        mesh.AddBox(new(4, 1.4f, 0.9f), new(0.9f, 0.7f, 0.9f), bevel: 0.06f); // lies on the first one
    }

    public static void AddFuelTank(MeshBuilder mesh, Color color, Color accentColor)
    {
        const float radius = 2.1f;
        mesh.UsePaint(color).AddLathe(default, Vector3.UnitY, sideCount: 14,
            new Ring(Distance: -0.5f, Radius: radius, PropColors.Iron), new(0.3f, radius), new(2.2f, radius, accentColor),
            new(2.6f, radius), new(3.5f, radius), new(4.1f, 1.2f));
        mesh.UsePaint(PropColors.Iron);
        mesh.AddBox(new(0, 4.2f, 0), new(0.9f, 0.5f, 0.9f), bevel: 0.1f); // lid
        mesh.AddBox(new(2.2f, 1.5f, 0), new(0.24f, 4, 0.7f)); // the back of the ladder
        mesh.AddSmallPartsToWall(new(Facing.Right, radius + 0.16f), () => mesh.AddLadder(x: 0, bottom: -0.3f, top: 3.4f, color));
        foreach (var side in new[] { Facing.Front, Facing.Back })
            mesh.AddToWall(new(side, radius - 0.05f, FootHeight: 1.15f), AddHatch);

        void AddHatch()
        {
            mesh.UsePaint(PropColors.Iron).AddDisc(new(0, 0, 0.05f), Vector3.UnitZ, radius: 0.44f, sideCount: 8);
            mesh.UsePaint(0x6B717C).AddDisc(new(0, 0, 0.08f), Vector3.UnitZ, radius: 0.34f, sideCount: 6);
            mesh.UsePaint(accentColor).AddRectangle(0, 0, width: 0.44f, height: 0.1f, protrusion: 0.11f);
        }
    }

    public static void AddDome(MeshBuilder mesh, Color wallColor, Color accentColor)
    {
        const float floorHeight = 0.5f, foundationRadius = 4.1f, entranceZ = 3.9f;
        mesh.UsePaint(PropColors.Iron).AddLathe(default, Vector3.UnitY, sideCount: 12,
            new Ring(-0.6f, foundationRadius), new(floorHeight, foundationRadius));
        mesh.UsePaint(wallColor).AddLathe(new(0, floorHeight, 0), Vector3.UnitY, sideCount: 12,
            new Ring(0, 3.9f), new(1.1f, 3.8f, accentColor), new(1.5f, 3.7f), new(2.7f, 2.9f, wallColor.Shade(1.05f)),
            new(3.5f, 1.5f), new(3.75f, 0.5f));
        mesh.UsePaint(accentColor).AddBox(new(0, 1, entranceZ), new(1.9f, 3.1f, 1.2f), bevel: 0.2f);
        mesh.UsePaint(PropColors.Opening).AddBox(new(0, 1.1f, entranceZ + 0.6f), new(1.1f, 1.8f, 0.06f));
        // windows all around, except at the entrance, on the slope between 1.5 and 2.7 m
        for (var degrees = 60; degrees <= 300; degrees += 60)
            mesh.AddToWall(new(degrees, Distance: 3.57f, FootHeight: 2, Lean: 0.67f), AddWindow);

        void AddWindow() => mesh.AddWindow(0, 0.72f, width: 0.84f, height: 0.54f, PropColors.Iron);
    }
}
