namespace Fenwaith.Content;

/// <summary>
/// Builds houses, containers and walls in the colours of the map. Each is centred on the origin, stands at y = 0, and reaches below the
/// ground for slopes.
/// </summary>
public static class Outpost
{
    /// <summary>Adds a wall of blocks of different heights.</summary>
    public static void AddWall(MeshBuilder mesh, int seed, float length, Color color)
    {
        const float blockLength = 1.9f, gap = 0.04f, foundationDepth = 1.1f;
        for (var x = -length / 2; x < length / 2 - 0.1f; x += blockLength)
        {
            var height = 1.7f + 0.9f * Noise.GetValue((int)(x * 10), 1, seed);
            var centre = new Vector3(x + blockLength / 2, height / 2 - foundationDepth / 2, 0);
            mesh.UsePaint(color.Shade(0.94f + 0.1f * Noise.GetValue((int)(x * 10), 2, seed)))
                .AddBox(centre, new(blockLength - gap, height + foundationDepth, 0.62f), 0.09f);
        }
    }

    public static void AddContainer(MeshBuilder mesh, Color color)
    {
        const float width = 2.4f, length = 5.6f;
        mesh.UsePaint(color).AddBox(new(0, 1, 0), new(width, 3, length), 0.08f);
        foreach (var degrees in new[] { 90, 270 }) mesh.AddToWall(degrees, width / 2, AddRibs, isLarge: true);
        mesh.AddToWall(0, length / 2, AddLabel, isLarge: true);
        mesh.AddToWall(180, length / 2, AddDoors);

        void AddRibs()
        {
            mesh.UsePaint(color.Shade(0.78f));
            for (var i = -3; i <= 3; i++) mesh.AddRectangle(0.8f * i, 1.4f, 0.34f, 1.7f);
        }

        void AddLabel() => mesh.UsePaint(PropColors.WhiteMarking).AddRectangle(0, 1.5f, 1.7f, 0.5f);

        void AddDoors()
        {
            const float centreHeight = 1.45f;
            mesh.UsePaint(color.Shade(0.6f)).AddRectangle(0, centreHeight, 0.1f, 1.8f); // the gap between the doors
            mesh.UsePaint(color.Shade(1.3f));
            foreach (var boltX in new[] { -0.8f, -0.32f, 0.32f, 0.8f }) mesh.AddRectangle(boltX, centreHeight, 0.1f, 1.7f);
        }
    }

    /// <summary>Adds a watchtower: a cabin on four legs.</summary>
    public static void AddTower(MeshBuilder mesh, Color frameColor, Color cabinColor, Color accentColor)
    {
        const float sillHeight = 7.6f; // height of the lower edge of the windows, from which all other heights follow
        const float cabinWidth = 3;
        AddLegs();
        AddCabin();
        AddRoof();
        for (var degrees = 0; degrees < 360; degrees += 90) mesh.AddToWall(degrees, cabinWidth / 2, AddBand, isLarge: true);
        // ladders are visible from one side only, so a second one forms the back, which players see between the tower's legs
        foreach (var (degrees, distance) in new[] { (0, cabinWidth / 2), (180, -1.7f) })
            mesh.AddToWall(degrees, distance, () => mesh.AddLadder(0, -0.4f, sillHeight - 0.4f, frameColor));

        void AddLegs()
        {
            const float footDistance = 1.5f, lean = 0.09f;
            mesh.UsePaint(frameColor);
            foreach (var sideX in new[] { -1, 1 })
                foreach (var sideZ in new[] { -1, 1 })
                    mesh.AddLathe(new(footDistance * sideX, -0.4f, footDistance * sideZ), new(-lean * sideX, 1, -lean * sideZ), 4,
                        new Ring(0, 0.16f), new(sillHeight - 1, 0.12f));
            mesh.WithUndersides(() => // frames that connect the legs
            {
                for (var i = 0; i < 2; i++) mesh.AddBox(new(0, 2 + i * 2.2f, 0), new(2.8f - i * 0.4f, 0.14f, 2.8f - i * 0.4f));
            });
        }

        void AddCabin()
        {
            mesh.UsePaint(cabinColor).AddBox(new(0, sillHeight - 0.7f, 0), new(cabinWidth, 1.4f, cabinWidth), 0.12f);
            mesh.UsePaint(PropColors.Opening).AddBox(new(0, sillHeight + 0.35f, 0), new(2.6f, 0.7f, 2.6f));
        }

        // adds the roof, and an antenna with a lamp
        void AddRoof()
        {
            const float antennaX = 0.8f, antennaBottom = 1, antennaLength = 2.6f; // the height is measured from the sill
            mesh.UsePaint(accentColor).AddBox(new(0, sillHeight + 0.9f, 0), new(3.5f, 0.4f, 3.5f), 0.2f, 0.8f);
            mesh.UsePaint(frameColor).AddLathe(new(antennaX, sillHeight + antennaBottom, antennaX), Vector3.UnitY, 4,
                new Ring(0, 0.06f), new(antennaLength, 0.03f));
            mesh.UseGlow(PropColors.WarningLight)
                .AddBall(new(antennaX, sillHeight + (antennaBottom + antennaLength), antennaX), new(0.12f), 0);
        }

        void AddBand() => mesh.UsePaint(accentColor).AddRectangle(0, sillHeight - 1.05f, 2.9f, 0.3f);
    }

    /// <summary>Adds a round fuel tank with a ladder and two hatches.</summary>
    public static void AddTank(MeshBuilder mesh, Color color, Color accentColor)
    {
        const float radius = 2.1f;
        mesh.UsePaint(color).AddLathe(default, Vector3.UnitY, 14,
            ring => ring switch { 0 => PropColors.Iron, 2 => accentColor, _ => null },
            new(-0.5f, radius), new(0.3f, radius), new(2.2f, radius), new(2.6f, radius), new(3.5f, radius), new(4.1f, 1.2f));
        mesh.UsePaint(PropColors.Iron);
        mesh.AddBox(new(0, 4.2f, 0), new(0.9f, 0.5f, 0.9f), 0.1f); // lid
        mesh.AddBox(new(2.2f, 1.5f, 0), new(0.24f, 4, 0.7f)); // the back of the ladder
        mesh.AddToWall(90, 2.26f, () => mesh.AddLadder(0, -0.3f, 3.4f, color));
        foreach (var degrees in new[] { 0, 180 }) mesh.AddToWall(degrees, 2.05f, AddHatch, footHeight: 1.15f, isLarge: true);

        void AddHatch()
        {
            mesh.UsePaint(PropColors.Iron).AddDisc(new(0, 0, 0.05f), Vector3.UnitZ, 0.44f, 8);
            mesh.UsePaint(0x6B717C).AddDisc(new(0, 0, 0.08f), Vector3.UnitZ, 0.34f, 6);
            mesh.UsePaint(accentColor).AddRectangle(0, 0, 0.44f, 0.1f, 0.11f);
        }
    }

    /// <summary>Adds a round building of a research station.</summary>
    public static void AddDome(MeshBuilder mesh, Color wallColor, Color accentColor)
    {
        const float floorHeight = 0.5f, foundationRadius = 4.1f, entranceZ = 3.9f;
        mesh.UsePaint(PropColors.Iron).AddLathe(default, Vector3.UnitY, 12,
            new Ring(-0.6f, foundationRadius), new(floorHeight, foundationRadius));
        mesh.UsePaint(wallColor).AddLathe(new(0, floorHeight, 0), Vector3.UnitY, 12,
            ring => ring switch { 1 => accentColor, 3 => wallColor.Shade(1.05f), _ => null },
            new(0, 3.9f), new(1.1f, 3.8f), new(1.5f, 3.7f), new(2.7f, 2.9f), new(3.5f, 1.5f), new(3.75f, 0.5f));
        mesh.UsePaint(accentColor).AddBox(new(0, 1, entranceZ), new(1.9f, 3.1f, 1.2f), 0.2f);
        mesh.UsePaint(PropColors.Opening).AddBox(new(0, 1.1f, entranceZ + 0.6f), new(1.1f, 1.8f, 0.06f));
        for (var degrees = 60; degrees <= 300; degrees += 60)
            mesh.AddToWall(degrees, 3.57f, AddWindow, footHeight: 2, lean: 0.67f, isLarge: true);

        void AddWindow() => mesh.AddWindow(0, 0.72f, 0.84f, 0.54f, PropColors.Iron);
    }
}
