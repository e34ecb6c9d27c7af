namespace Fenwaith.Content;

/// <summary>
/// Builds the machines of an open-pit mine. They stand at y = 0 and face along z. The giant digger consists of several props, each with its
/// own collider, so that vehicles can drive between them.
/// </summary>
public static class MiningMachines
{
    private static readonly Color _rubber = 0x2B2C31, _steel = 0x5B6472, _cable = 0x3A3E47, _glass = 0x2F4254, _cabinColor = 0xE9E4DA;
    private static readonly Vector3 _mastTop = new(0, 41, -7), _wheelCentre = new(0, 10, 50), _counterweightCentre = new(0, 16, -41);

    /// <summary>Adds the giant digger's four crawlers, which are as high as a vehicle, and the ring on which the digger turns.</summary>
    public static void AddUndercarriage(MeshBuilder mesh, Color paint)
    {
        foreach (var x in new[] { -8f, 8 })
            foreach (var z in new[] { -7.5f, 7.5f })
            {
                mesh.UsePaint(_rubber);
                mesh.AddPlate(x - 1.9f, x + 1.9f, 0.25f,
                    new(z - 5.2f, -0.5f), new(z - 6.4f, 1.4f), new(z - 5.2f, 3.3f),
                    new(z + 5.2f, 3.3f), new(z + 6.4f, 1.4f), new(z + 5.2f, -0.5f));
            }
        mesh.UsePaint(_steel);
        mesh.AddBox(new(0, 1.6f, 0), new(12.4f, 4.2f, 25.6f), 0.3f); // closes the space between the crawlers, so that no vehicle drives in
        mesh.AddBox(new(0, 4.9f, 0), new(20, 3, 17), 0.4f);
        mesh.AddLathe(new(0, 6.2f, 0), Vector3.UnitY, 14, new Vector2(0, 7.4f), new(2, 7.4f));
        foreach (var degrees in new[] { 90, 270 })
        {
            mesh.AddToWall(degrees, 9.9f, AddRollers, isLarge: true);
            mesh.AddToWall(degrees, 10, () => mesh.AddStripes(0, 3.95f, 8, 0.5f, paint), isLarge: true);
            mesh.AddToWall(degrees, 10, () =>
            {
                foreach (var x in new[] { -5.2f, 5.2f }) mesh.UsePaint(_steel.Shade(1.1f)).AddPanel(x, 5.1f, 4.4f, 1.2f);
                mesh.AddLadder(0, 0.6f, 6.2f, paint);
            });
        }
        foreach (var degrees in new[] { 0, 180 })
        {
            mesh.AddToWall(degrees, 13.9f, () => AddTrackPlates(0.5f), footHeight: 1.4f, lean: 0.63f);
            mesh.AddToWall(degrees, 13.9f, () => AddTrackPlates(-1.6f), footHeight: 1.4f, lean: -0.63f);
            mesh.AddToWall(degrees, 12.8f, () => mesh.AddVent(0, 1.9f, 7, 1.6f, _steel), isLarge: true);
            mesh.AddToWall(degrees, 8.5f, () => mesh.AddStripes(0, 4.6f, 10, 0.7f, paint), isLarge: true);
        }

        void AddRollers()
        {
            mesh.UsePaint(_steel);
            foreach (var crawlerX in new[] { -7.5f, 7.5f })
            {
                mesh.AddRectangle(crawlerX, 2.5f, 9, 0.5f);
                for (var x = -3.6f; x < 4; x += 2.4f) mesh.AddDisc(new(crawlerX + x, 1, 0.06f), Vector3.UnitZ, 0.95f, 8);
            }
        }

        // adds the track plates at the ends of the crawlers, where the tracks rise
        void AddTrackPlates(float lowestY)
        {
            mesh.UsePaint(_steel.Shade(0.75f));
            foreach (var crawlerX in new[] { -8, 8 })
                for (var i = 0; i < 2; i++) mesh.AddRectangle(crawlerX, lowestY + i, 3.3f, 0.3f);
        }
    }

    /// <summary>Adds the giant digger's house, mast and both arms, which are at least eight metres above the ground.</summary>
    public static void AddSuperstructure(MeshBuilder mesh, Color paint)
    {
        mesh.UsePaint(paint);
        mesh.AddBox(new(0, 11.8f, -4), new(13, 7.2f, 15), 0.5f);
        mesh.UsePaint(_glass);
        mesh.AddBox(new(0, 13, -4), new(13.1f, 1.7f, 11));
        mesh.WithMirroredCopy(() => mesh.AddToWall(90, 6.5f, () =>
        {
            mesh.AddVent(2.4f, 10.2f, 5, 1.5f, _steel);
            mesh.AddDoor(8.6f, 8.4f, _steel, _cabinColor);
        }, isLarge: true));
        mesh.AddToWall(180, 11.5f, () => mesh.AddVent(0, 11, 8, 1.8f, _steel), isLarge: true);
        mesh.UsePaint(_cabinColor);
        mesh.AddBox(new(5.6f, 12, 7.5f), new(3.6f, 3.6f, 4.4f), 0.3f);
        mesh.UsePaint(_glass);
        mesh.AddBox(new(5.6f, 12.4f, 9.75f), new(3, 1.8f, 0.1f));

        AddArm(new(2.6f, 10, 2), new(1.8f, 9.6f, 46), 3.6f, 1.8f); // the arm of the bucket wheel
        AddArm(new(3, 14, -10), new(2.8f, 15.5f, -40), 2.6f, 2.2f); // the arm of the counterweight
        mesh.UsePaint(_steel);
        mesh.AddBox(_counterweightCentre, new(10, 8, 8), 0.5f);
        mesh.UsePaint(paint);
        mesh.AddBox(_counterweightCentre - Vector3.UnitY, new(10.2f, 1.4f, 8.2f));
        mesh.WithMirroredCopy(() =>
        {
            mesh.UsePaint(paint);
            Industry.AddBeam(mesh, new(4.8f, 15, -2), _mastTop + Vector3.UnitX * 1.4f, 0.9f);
            Industry.AddBeam(mesh, new(4.8f, 15, -10), _mastTop + Vector3.UnitX * 1.4f, 0.6f);
            mesh.UsePaint(_cable);
            Industry.AddBeam(mesh, _mastTop + Vector3.UnitX, new(1.8f, 12, 44), 0.24f);
            Industry.AddBeam(mesh, _mastTop + Vector3.UnitX, new(2.3f, 13.6f, 22), 0.24f);
            Industry.AddBeam(mesh, _mastTop + Vector3.UnitX, new(3, 18, -39), 0.24f);
        });
        mesh.UsePaint(paint);
        foreach (var (y, halfWidth) in new[] { (22f, 3.8f), (30f, 2.7f) })
            mesh.AddBox(new(0, y, -4.6f), new(halfWidth * 2, 0.7f, 0.7f));
        mesh.UsePaint(_cabinColor);
        mesh.AddBox(_mastTop, new(4.4f, 1.6f, 2.4f), 0.3f);

        // adds an arm: two bars on each side, with struts between them
        void AddArm(Vector3 root, Vector3 tip, float heightAtRoot, float heightAtTip)
        {
            mesh.WithMirroredCopy(() =>
            {
                mesh.UsePaint(paint);
                Industry.AddBeam(mesh, root, tip, 0.7f);
                Industry.AddBeam(mesh, root + Vector3.UnitY * heightAtRoot, tip + Vector3.UnitY * heightAtTip, 0.5f);
                const int strutCount = 5;
                for (var i = 1; i <= strutCount; i++)
                {
                    var (previousPoint, point) = (Vector3.Lerp(root, tip, (i - 1f) / strutCount),
                        Vector3.Lerp(root, tip, i / (float)strutCount));
                    var height = float.Lerp(heightAtRoot, heightAtTip, i / (float)strutCount);
                    Industry.AddBeam(mesh, previousPoint, point + Vector3.UnitY * height, 0.32f);
                }
            });
            mesh.UsePaint(_rubber); // the conveyor belt along the arm
            mesh.AddPlate(-1.4f, 1.4f, 0.05f,
                new(root.Z, root.Y + 0.4f), new(tip.Z, tip.Y + 0.4f), new(tip.Z, tip.Y + 0.9f), new(root.Z, root.Y + 0.9f));
        }
    }

    /// <summary>Adds the part of the giant digger's superstructure that stops shells.</summary>
    public static void AddSuperstructureCollider(MeshBuilder mesh) =>
        mesh.AddPlate(-3, 3, 0.1f, new(-11, 8.4f), new(46, 9.2f), new(46, 12), new(2, 15.4f), new(-11, 15.4f));

    /// <summary>Adds the giant digger's bucket wheel, which cuts into the rock.</summary>
    public static void AddBucketWheel(MeshBuilder mesh, Color paint)
    {
        const int bucketCount = 10;
        mesh.UsePaint(_steel);
        mesh.AddLathe(_wheelCentre - Vector3.UnitX * 1.5f, Vector3.UnitX, bucketCount * 2, ring => ring is 1 or 3 ? paint : null,
            new(0, 0.1f), new(0, 4), new(0, 7.8f), new(3, 7.8f), new(3, 4), new(3, 0.1f));
        for (var i = 0; i < bucketCount; i++)
            mesh.WithTransform(Matrix4x4.CreateRotationX(i * MathF.Tau / bucketCount) * Matrix4x4.CreateTranslation(_wheelCentre), () =>
            {
                mesh.UsePaint(i % 2 == 0 ? _steel.Shade(0.8f) : _steel);
                mesh.AddPlate(-2, 2, 0.15f, new(-1.4f, 7.2f), new(1.5f, 7.2f), new(1.9f, 9.8f), new(-0.4f, 9.3f));
            });
    }

    /// <summary>Adds a truck as big as a house.</summary>
    public static void AddTruck(MeshBuilder mesh, Color paint)
    {
        foreach (var (x, z, width) in new[] { (2.7f, 3.6f, 1.3f), (2.3f, -2.9f, 2.1f) })
            mesh.WithMirroredCopy(() =>
            {
                mesh.UsePaint(_rubber);
                mesh.AddLathe(new(x - width / 2, 1.7f, z), Vector3.UnitX, 10,
                    new Vector2(0, 0.1f), new(0, 1.8f), new(width, 1.8f));
                mesh.UsePaint(paint);
                mesh.AddDisc(new(x + width / 2 + 0.02f, 1.7f, z), Vector3.UnitX, 0.9f, 8);
                mesh.AddToWall(90, x + width / 2, () => mesh.UsePaint(_steel).AddDisc(new(-z, 1.7f, 0.08f), Vector3.UnitZ, 0.42f, 6));
            });
        mesh.UsePaint(_steel);
        // fuel tanks fill the gaps between the wheels
        mesh.WithMirroredCopy(() => mesh.AddBox(new(2.4f, 1.7f, 0.35f), new(1.7f, 2, 2.6f), 0.15f));
        mesh.AddBox(new(0, 2.2f, 0), new(3.2f, 1.2f, 11), 0.1f);
        mesh.AddBox(new(0, 2.4f, 5.3f), new(6.4f, 1.5f, 1.2f), 0.15f);
        mesh.UsePaint(_cabinColor);
        mesh.AddBox(new(1.4f, 4, 4), new(2.6f, 2, 2.2f), 0.15f);
        mesh.UsePaint(_glass);
        mesh.AddBox(new(1.4f, 4.3f, 5.12f), new(2.2f, 1, 0.06f));
        mesh.UsePaint(paint);
        mesh.AddPlate(-3.5f, 3.5f, 0.2f,
            new(-6.4f, 4.2f), new(-5, 2.9f), new(2.2f, 2.9f), new(2.9f, 5.1f),
            new(5.6f, 5.5f), new(5.6f, 6), new(2.2f, 6.2f), new(-6.2f, 6.4f));
        mesh.WithMirroredCopy(() => mesh.AddToWall(90, 3.5f, () =>
        {
            mesh.UsePaint(paint.Shade(0.9f));
            for (var i = 0; i < 4; i++) mesh.AddRib(4.2f - i * 1.85f, 3.15f, 6.1f);
        }, isLarge: true));
        mesh.AddToWall(180, 6.4f, () => mesh.AddStripes(0, 0.75f, 6.2f, 0.7f, _cabinColor), footHeight: 4.2f, lean: 0.09f, isLarge: true);
        mesh.AddToWall(0, 5.9f, () =>
        {
            mesh.AddVent(0, 2.35f, 2.6f, 1, _steel);
            foreach (var x in new[] { -2.4f, 2.4f }) mesh.UsePaint(0xFFF0C8).AddRectangle(x, 2.4f, 0.8f, 0.5f);
        }, isLarge: true);
        mesh.UsePaint(_glass);
        mesh.AddToWall(90, 2.7f, () => mesh.AddRectangle(-4, 4.3f, 1.5f, 0.9f), isLarge: true);
        mesh.AddToWall(270, -0.1f, () => mesh.AddRectangle(4, 4.3f, 1.5f, 0.9f), isLarge: true);
    }

    private const float BeltHeight = 9.4f;

    /// <summary>Height in metres of the surface on which a conveyor carries its load.</summary>
    public const float BeltTopHeight = BeltHeight + 0.3f;

    /// <summary>Length in metres of one piece of conveyor.</summary>
    public const float BeltLength = 24;

    /// <summary>Adds one piece of a conveyor, which is high enough to drive below.</summary>
    public static void AddConveyor(MeshBuilder mesh, Color paint)
    {
        mesh.UsePaint(paint);
        foreach (var x in new[] { -1.5f, 1.5f }) mesh.AddBox(new(x, BeltHeight, 0), new(0.4f, 1.3f, BeltLength));
        mesh.UsePaint(_rubber);
        mesh.AddBox(new(0, BeltHeight, 0), new(2.7f, 0.6f, BeltLength));
        AddConveyorCollider(mesh);
        foreach (var degrees in new[] { 0, 180 })
            mesh.AddToWall(degrees, 0.2f, () =>
            {
                mesh.UsePaint(paint).AddRectangle(0, 0.9f, 4.4f, 0.3f);
                mesh.UsePaint(_steel.Shade(1.1f));
                foreach (var angle in new[] { -0.85f, 0.85f })
                    mesh.WithTransform(Matrix4x4.CreateRotationZ(angle) * Matrix4x4.CreateTranslation(0, 2.7f, 0),
                        () => mesh.AddRectangle(0, 0, 0.3f, 4.4f));
            }, isLarge: true);
    }

    /// <summary>Adds the part of a conveyor that stops vehicles and shells.</summary>
    public static void AddConveyorCollider(MeshBuilder mesh)
    {
        mesh.UsePaint(_steel);
        mesh.WithMirroredCopy(() => Industry.AddBeam(mesh, new(3, -0.6f, 0), new(1.3f, BeltHeight, 0), 0.6f));
        mesh.AddBox(new(0, 4.6f, 0), new(4.2f, 0.4f, 0.5f));
        mesh.UsePaint(_steel.Shade(0.85f)).AddBox(new(0, 2, 0), new(5.8f, 5.2f, 0.4f), taper: 0.72f); // closes the gap between the legs
    }

    /// <summary>Adds the hopper that catches the rock at the end of a conveyor.</summary>
    public static void AddHopper(MeshBuilder mesh, Color paint)
    {
        mesh.UsePaint(paint);
        mesh.AddBox(new(0, BeltHeight + 1.2f, 0), new(5, 5, 7.4f), 0.2f, 0.9f);
        mesh.UsePaint(_steel);
        mesh.AddBox(new(0, 3, 0), new(4.4f, 11, 6.6f), 0.2f); // reaches down to the ground, so that no vehicle gets stuck below the hopper
        mesh.UsePaint(_rubber);
        mesh.AddBox(new(0, BeltTopHeight + 0.9f, 3.7f), new(2.8f, 2.2f, 0.1f));
        foreach (var degrees in new[] { 90, 270 })
            mesh.AddToWall(degrees, 2.2f, () =>
            {
                mesh.UsePaint(_steel.Shade(1.1f));
                foreach (var x in new[] { -2.4f, 2.4f }) mesh.AddRib(x, -1, 8.1f);
                mesh.AddStripes(0, 7.4f, 4, 0.6f, paint);
                mesh.AddVent(0, 4.6f, 2.2f, 1.6f, _steel);
            });
    }

    /// <summary>Adds the building at the end of a conveyor, where the rock is crushed.</summary>
    public static void AddCrusher(MeshBuilder mesh, Color paint)
    {
        const float gateX = -1.6f, doorX = 3.6f;
        mesh.UsePaint(_cabinColor);
        mesh.AddBox(new(0, 4, 0), new(11, 13, 12), 0.3f); // reaches deep into the ground, because the building stands on a slope
        mesh.UsePaint(paint);
        mesh.AddBox(new(0, 11.2f, 0), new(12, 1.6f, 13), 0.5f);
        mesh.AddBox(new(0, 15, -1), new(5, 6.2f, 6), 0.3f, 1.25f);
        mesh.UsePaint(_glass);
        mesh.AddBox(new(0, 7.4f, 0), new(11.1f, 1.3f, 9));
        mesh.UsePaint(_rubber);
        mesh.AddBox(new(0, 1.4f, 6.02f), new(5, 6.8f, 0.1f));
        mesh.AddToWall(180, 6, () =>
        {
            mesh.UsePaint(paint).AddPanel(gateX, 1.6f, 5.4f, 6.4f);
            mesh.UsePaint(_steel).AddRectangle(gateX, 1.4f, 4.6f, 5.8f, 0.13f);
        }, isLarge: true);
        mesh.AddToWall(180, 6, () =>
        {
            mesh.UsePaint(_steel.Shade(0.8f));
            for (var i = 0; i < 4; i++) mesh.AddRectangle(gateX, 0.5f + i, 4.6f, 0.1f, 0.15f);
            mesh.AddStripes(gateX, 5.4f, 5.4f, 0.5f, paint);
            mesh.AddDoor(doorX, 0, _steel, paint);
            mesh.AddVent(doorX, 8.4f, 2.4f, 1.3f, _steel);
            AddHammerSign(new(doorX, 4.9f, 0));
        });
        foreach (var side in new[] { -1, 1 })
            mesh.AddToWall(side * 90, 5.5f, () =>
            {
                mesh.UsePaint(_cabinColor.Shade(0.86f));
                foreach (var x in new[] { -3.9f, -1.8f, 1.8f, 3.9f }) mesh.AddRib(x, -1, 6.4f);
                mesh.AddLadder(side * 5.2f, 0, 10.2f, _steel);
                mesh.AddVent(0, 3.6f, 2.3f, 1.6f, _steel);
            });

        // adds a sign with crossed hammers
        void AddHammerSign(Vector3 position)
        {
            mesh.UsePaint(_steel).AddDisc(position + 0.06f * Vector3.UnitZ, Vector3.UnitZ, 1.05f, 8);
            mesh.UsePaint(paint);
            foreach (var angle in new[] { -0.8f, 0.8f })
                mesh.WithTransform(Matrix4x4.CreateRotationZ(angle) * Matrix4x4.CreateTranslation(position), () =>
                {
                    mesh.AddRectangle(0, -0.1f, 0.14f, 1.4f, 0.09f);
                    mesh.AddRectangle(0, 0.5f, 0.6f, 0.28f, 0.12f);
                });
        }
    }
}
