namespace Fenwaith.Content;

/// <summary>Builds machines and buildings at the edge of an open pit. Each stands at y = 0 around the origin and faces along z.</summary>
public static class Pithead
{
    private static readonly Color _cabinColor = 0xE9E4DA;

    /// <summary>The point at which rock gets onto the spreader's belt.</summary>
    public static readonly Vector3 BeltStart = new(0, 5.2f, 2);

    /// <summary>The point at which rock falls off the spreader's belt.</summary>
    public static readonly Vector3 BeltEnd = new(0, 9.6f, 25);

    /// <summary>The point at which rock from the spreader's belt lands.</summary>
    public static readonly Vector3 HeapTop = new(0, 0.9f, 26.4f);

    private static void AddStrut(MeshBuilder mesh, Vector3 start, Vector3 end, float width) =>
        Industry.AddBeam(mesh, start, end, width, sideCount: 3);

    /// <summary>Adds a spreader, a machine that piles up waste rock: a crawler with a long belt, high enough to drive below.</summary>
    public static void AddSpreader(MeshBuilder mesh, Color paint)
    {
        const int panelCount = 6; // of the boom that carries the belt
        const float boomHeight = 1.1f, crawlerOuterX = 2.4f;
        Vector3 mastTop = new(0, 12, -1.6f), counterweight = new(0, 6.4f, -10);
        mesh.WithMirroredCopy(() =>
        {
            AddCrawler();
            AddFrame();
            AddCables();
            mesh.AddToWall(90, crawlerOuterX, AddRollers, isLarge: true);
            mesh.AddToWall(90, 1.9f, () => mesh.AddVent(1.3f, 3.7f, 2.6f, 1.2f, PropColors.Steel), isLarge: true);
        });
        AddBody();
        mesh.UsePaint(PropColors.Rubber).AddLoft([GetBeltSection(BeltStart), GetBeltSection(BeltEnd)]);
        mesh.UseGlow(PropColors.WarningLight).AddBall(mastTop + new Vector3(0, 0.5f, 0), new(0.28f), 0);

        void AddCrawler() => mesh.UsePaint(PropColors.Rubber).AddPlate(1, crawlerOuterX, 0.15f,
            new(-3, -0.9f), new(-3.6f, 0.7f), new(-3, 1.5f), new(3, 1.5f), new(3.6f, 0.7f), new(3, -0.9f));

        void AddRollers()
        {
            mesh.UsePaint(PropColors.Steel);
            for (var x = -2.4f; x < 3; x += 1.6f) mesh.AddDisc(new(x, 0.4f, 0.06f), Vector3.UnitZ, 0.6f, 8);
        }

        // adds the mast, the arm of the counterweight, and the boom
        void AddFrame()
        {
            mesh.UsePaint(paint);
            Industry.AddBeam(mesh, new(1.5f, 5, -0.4f), mastTop, 0.42f);
            AddStrut(mesh, new(1.1f, 5, -2), counterweight + Vector3.UnitX, 0.5f);
            Industry.AddBeam(mesh, GetBoomPoint(0, 0), GetBoomPoint(panelCount, 0), 0.34f);
            AddStrut(mesh, GetBoomPoint(1, boomHeight), GetBoomPoint(panelCount - 1, boomHeight), 0.24f);
            for (var i = 0; i < panelCount; i++)
                if (mesh.HasBevels || i is 0 or panelCount - 1)
                    AddStrut(mesh, GetBoomPoint(i + i % 2, 0), GetBoomPoint(i + 1 - i % 2, boomHeight), 0.16f);
        }

        void AddCables()
        {
            const float width = 0.14f;
            mesh.UsePaint(PropColors.Cable);
            AddStrut(mesh, mastTop, counterweight + new Vector3(1, 1.2f, 0), width);
            AddStrut(mesh, mastTop, GetBoomPoint(panelCount - 1, boomHeight), width);
            if (mesh.HasBevels) AddStrut(mesh, mastTop, GetBoomPoint(panelCount / 2, boomHeight), width);
        }

        void AddBody()
        {
            mesh.UsePaint(PropColors.Steel);
            mesh.AddBox(new(0, 1.2f, 0), new(2.6f, 2.4f, 5));
            mesh.AddBox(counterweight, new(3.2f, 2.6f, 2.4f), 0.25f);
            mesh.WithUndersides(() =>
            {
                mesh.UsePaint(paint).AddBox(new(0, 3.6f, -0.8f), new(3.8f, 2.8f, 5.6f), 0.25f);
                mesh.UsePaint(_cabinColor).AddBox(new(1.8f, 4, 2), new(1.3f, 2.2f, 2.4f), 0.15f);
            });
            mesh.UsePaint(_cabinColor).AddBox(BeltEnd + new Vector3(0, 0.2f, 0.4f), new(2.5f, 1.6f, 1.6f), 0.2f);
            mesh.AddToWall(180, 3.6f, () => mesh.AddStripes(0, 2.7f, 3.2f, 0.45f, paint));
            mesh.UsePaint(PropColors.Glass).AddBox(new(1.8f, 4.3f, 2.1f), new(1.36f, 0.9f, 2.3f));
        }

        // returns the point on the boom where a panel begins, at a height in metres above the boom's lower edge
        static Vector3 GetBoomPoint(int panelIndex, float height) =>
            Vector3.Lerp(BeltStart, BeltEnd, panelIndex / (float)panelCount) + new Vector3(1.1f, height - 0.4f, 0);

        static Vector3[] GetBeltSection(Vector3 centre)
        {
            const float halfWidth = 0.9f, top = -0.1f, bottom = -0.4f;
            Vector3[] outline = [new(halfWidth, top, 0), new(halfWidth, bottom, 0), new(-halfWidth, bottom, 0), new(-halfWidth, top, 0)];
            return [.. outline.Select(offset => centre + offset)];
        }
    }

    /// <summary>Adds the rock that falls off the spreader's belt, and the heap below it. Vehicles drive through both.</summary>
    public static void AddFreshSpoil(MeshBuilder mesh, Color color)
    {
        var heapBase = HeapTop with { Y = 0 };
        mesh.UsePaint(color, 1).AddLathe(heapBase, Vector3.UnitY, 9, new Vector2(-0.5f, 4.2f), new(0.25f, 2.6f), new(1.1f, 0.5f));
        mesh.UsePaint(color.Shade(1.12f), 1).AddLathe(heapBase, BeltEnd + Vector3.UnitZ * 0.6f - heapBase, 5,
            new Vector2(0.8f, 0.7f), new(5, 0.4f), new(BeltEnd.Y - 0.4f, 0.55f));
    }

    /// <summary>Adds the part of a spreader that stops vehicles and shells.</summary>
    public static void AddSpreaderCollider(MeshBuilder mesh) => mesh.AddBox(new(0, 1.8f, 0), new(4.8f, 5.4f, 7.2f));

    /// <summary>Adds a truck as big as a house.</summary>
    public static void AddTruck(MeshBuilder mesh, Color paint)
    {
        const float bodyHalfWidth = 3.5f, bodyRearZ = -6.4f, bodyRearHeight = 4.2f;
        AddWheels(x: 2.7f, z: 3.6f, width: 1.3f);
        AddWheels(x: 2.3f, z: -2.9f, width: 2.1f);
        mesh.UsePaint(PropColors.Steel);
        // fuel tanks fill the gaps between the wheels
        mesh.WithMirroredCopy(() => mesh.AddBox(new(2.4f, 1.7f, 0.35f), new(1.7f, 2, 2.6f), 0.15f));
        mesh.AddBox(new(0, 2.2f, 0), new(3.2f, 1.2f, 11), 0.1f);
        mesh.AddBox(new(0, 2.4f, 5.3f), new(6.4f, 1.5f, 1.2f), 0.15f); // bumper
        mesh.UsePaint(_cabinColor).AddBox(new(1.4f, 4, 4), new(2.6f, 2, 2.2f), 0.15f);
        mesh.UsePaint(PropColors.Glass).AddBox(new(1.4f, 4.3f, 5.12f), new(2.2f, 1, 0.06f));
        mesh.UsePaint(paint).AddPlate(-bodyHalfWidth, bodyHalfWidth, 0.2f,
            new(bodyRearZ, bodyRearHeight), new(-5, 2.9f), new(2.2f, 2.9f), new(2.9f, 5.1f),
            new(5.6f, 5.5f), new(5.6f, 6), new(2.2f, 6.2f), new(-6.2f, 6.4f));
        mesh.WithMirroredCopy(() => mesh.AddToWall(90, bodyHalfWidth, AddRibs, isLarge: true));
        mesh.AddToWall(180, -bodyRearZ, () => mesh.AddStripes(0, 0.75f, 6.2f, 0.7f, _cabinColor), footHeight: bodyRearHeight, lean: 0.09f,
            isLarge: true);
        mesh.AddToWall(0, 5.9f, AddFront, isLarge: true);
        mesh.UsePaint(PropColors.Glass); // the side windows of the cabin, which is on the right
        mesh.AddToWall(90, 2.7f, () => mesh.AddRectangle(-4, 4.3f, 1.5f, 0.9f), isLarge: true);
        mesh.AddToWall(270, -0.1f, () => mesh.AddRectangle(4, 4.3f, 1.5f, 0.9f), isLarge: true);

        void AddWheels(float x, float z, float width)
        {
            const float hubHeight = 1.7f, radius = 1.8f;
            mesh.WithMirroredCopy(() =>
            {
                mesh.UsePaint(PropColors.Rubber).AddLathe(new(x - width / 2, hubHeight, z), Vector3.UnitX, 10,
                    new Vector2(0, 0.1f), new(0, radius), new(width, radius));
                mesh.UsePaint(paint).AddDisc(new(x + width / 2 + 0.02f, hubHeight, z), Vector3.UnitX, radius / 2, 8);
                mesh.AddToWall(90, x + width / 2,
                    () => mesh.UsePaint(PropColors.Steel).AddDisc(new(-z, hubHeight, 0.08f), Vector3.UnitZ, 0.42f, 6));
            });
        }

        void AddRibs()
        {
            mesh.UsePaint(paint.Shade(0.9f));
            for (var i = 0; i < 4; i++) mesh.AddRib(4.2f - i * 1.85f, 3.15f, 6.1f);
        }

        // adds the radiator and the headlights
        void AddFront()
        {
            mesh.AddVent(0, 2.35f, 2.6f, 1, PropColors.Steel);
            mesh.UsePaint(0xFFF0C8);
            foreach (var x in new[] { -2.4f, 2.4f }) mesh.AddRectangle(x, 2.4f, 0.8f, 0.5f);
        }
    }

    /// <summary>Adds the tower above a mine shaft, which is seen from far away. A rope runs over its wheel to the winding house.</summary>
    public static void AddWindingTower(MeshBuilder mesh, Color frameColor, Color accentColor)
    {
        const float platformHeight = 30, houseZ = -25;
        mesh.UsePaint(frameColor);
        mesh.WithMirroredCopy(AddLegs);
        mesh.AddBox(new(0, 4, houseZ), new(13, 12, 11));
        mesh.UsePaint(accentColor);
        mesh.AddBox(new(0, 10.6f, houseZ), new(14, 1.4f, 12));
        mesh.AddBox(new(0, platformHeight, 0), new(6.4f, 1.4f, 6));
        mesh.AddLathe(new(-0.5f, platformHeight + 4.2f, 0), Vector3.UnitX, 10, // the wheel
            new Vector2(0, 2.6f), new(0, 4), new(1, 4), new(1, 2.6f));
        mesh.UsePaint(PropColors.Cable);
        AddStrut(mesh, new(0, platformHeight + 7, -2.6f), new(0, 10, -22), 0.4f);

        void AddLegs()
        {
            const float topX = 2.2f, topZ = 1.5f;
            AddStrut(mesh, new(4, -2, 3), new(topX, platformHeight, topZ), 1.1f);
            AddStrut(mesh, new(4, -2, -3), new(topX, platformHeight, -topZ), 1.1f);
            AddStrut(mesh, new(5, -2, -20), new(topX, platformHeight, -topZ), 1.3f);
            for (var i = 0; i < 3; i++) AddStrut(mesh, new(3.6f, 2 + i * 9, 2.6f), new(3, 10 + i * 9, -2.2f), 0.7f);
        }
    }

    /// <summary>Adds a building with two striped chimneys and their smoke.</summary>
    public static void AddSmelter(MeshBuilder mesh, Color wallColor, Color accentColor)
    {
        const float chimneyZ = -2;
        mesh.UsePaint(PropColors.Steel).AddBox(new(0, 4, 0), new(22, 12, 12), 0.5f);
        AddChimney(x: -5, height: 30);
        AddChimney(x: 4, height: 36);
        mesh.UsePaint(0xCFC8C0, 1).Glow = 0.3f;
        foreach (var (x, y, size) in new[] { (4.6f, 38.5f, 3f), (9.5f, 42.4f, 4.8f), (18.5f, 46.5f, 5) })
            mesh.AddBall(new(x, y, chimneyZ), new(size, size * 0.75f, size), 1);

        void AddChimney(float x, float height) => mesh.UsePaint(wallColor).AddLathe(new(x, 0, chimneyZ), Vector3.UnitY, 7,
            ring => ring == 1 ? accentColor : null,
            new(8, 2), new(height - 8, 1.5f), new(height - 4, 1.4f), new(height, 1.3f));
    }
}
