namespace Fenwaith.Content;

/// <summary>
/// Builds the giant digger of an open-pit mine, which stands at y = 0 and faces along z. It consists of several props, each with its own
/// collider, so that vehicles can drive between them.
/// </summary>
public static class GiantDigger
{
    private const float CrawlerX = 8, CrawlerZ = 7.5f, CrawlerHalfWidth = 1.9f, CrawlerHalfLength = 6.4f;

    // the house, which turns on the undercarriage
    private const float HouseCentreHeight = 11.8f, HouseHeight = 7.2f, HouseTop = HouseCentreHeight + HouseHeight / 2;

    /// <summary>Z coordinate at which the arm ends that carries the bucket wheel.</summary>
    private const float WheelArmEnd = 46;

    private static readonly Color _cabinColor = 0xE9E4DA;
    private static readonly Vector3 _mastTop = new(0, 41, -7), _wheelCentre = new(0, 10, 50), _counterweightCentre = new(0, 16, -41);

    /// <summary>Adds the four crawlers, which are as high as a vehicle, and the ring on which the digger turns.</summary>
    public static void AddUndercarriage(MeshBuilder mesh, Color paint)
    {
        AddCrawlers();
        mesh.UsePaint(PropColors.Steel);
        mesh.AddBox(new(0, 1.6f, 0), new(12.4f, 4.2f, 25.6f), 0.3f); // closes the space between the crawlers, so that no vehicle drives in
        mesh.AddBox(new(0, 4.9f, 0), new(20, 3, 17), 0.4f);
        mesh.AddLathe(new(0, 6.2f, 0), Vector3.UnitY, 14, new Vector2(0, 7.4f), new(2, 7.4f));
        foreach (var degrees in new[] { 90, 270 })
        {
            mesh.AddToWall(degrees, CrawlerX + CrawlerHalfWidth, AddRollers, isLarge: true);
            mesh.AddToWall(degrees, 10, () => mesh.AddStripes(0, 3.95f, 8, 0.5f, paint), isLarge: true);
            mesh.AddToWall(degrees, 10, AddSideDetails);
        }
        foreach (var degrees in new[] { 0, 180 })
        {
            mesh.AddToWall(degrees, CrawlerZ + CrawlerHalfLength, () => AddTrackPlates(0.5f), footHeight: 1.4f, lean: 0.63f);
            mesh.AddToWall(degrees, CrawlerZ + CrawlerHalfLength, () => AddTrackPlates(-1.6f), footHeight: 1.4f, lean: -0.63f);
            mesh.AddToWall(degrees, 12.8f, () => mesh.AddVent(0, 1.9f, 7, 1.6f, PropColors.Steel), isLarge: true);
            mesh.AddToWall(degrees, 8.5f, () => mesh.AddStripes(0, 4.6f, 10, 0.7f, paint), isLarge: true);
        }

        void AddCrawlers()
        {
            const float bottom = -0.5f, middle = 1.4f, top = 3.3f, flatHalfLength = 5.2f;
            mesh.UsePaint(PropColors.Rubber);
            foreach (var x in new[] { -CrawlerX, CrawlerX })
                foreach (var z in new[] { -CrawlerZ, CrawlerZ })
                    mesh.AddPlate(x - CrawlerHalfWidth, x + CrawlerHalfWidth, 0.25f,
                        new(z - flatHalfLength, bottom), new(z - CrawlerHalfLength, middle), new(z - flatHalfLength, top),
                        new(z + flatHalfLength, top), new(z + CrawlerHalfLength, middle), new(z + flatHalfLength, bottom));
        }

        void AddRollers()
        {
            mesh.UsePaint(PropColors.Steel);
            foreach (var crawlerCentre in new[] { -CrawlerZ, CrawlerZ })
            {
                mesh.AddRectangle(crawlerCentre, 2.5f, 9, 0.5f);
                for (var x = -3.6f; x < 4; x += 2.4f) mesh.AddDisc(new(crawlerCentre + x, 1, 0.06f), Vector3.UnitZ, 0.95f, 8);
            }
        }

        void AddSideDetails()
        {
            foreach (var x in new[] { -5.2f, 5.2f }) mesh.UsePaint(PropColors.Steel.Shade(1.1f)).AddPanel(x, 5.1f, 4.4f, 1.2f);
            mesh.AddLadder(0, 0.6f, 6.2f, paint);
        }

        // adds the track plates at the ends of the crawlers, where the tracks rise
        void AddTrackPlates(float lowestY)
        {
            mesh.UsePaint(PropColors.Steel.Shade(0.75f));
            foreach (var x in new[] { -CrawlerX, CrawlerX })
                for (var i = 0; i < 2; i++) mesh.AddRectangle(x, lowestY + i, 3.3f, 0.3f);
        }
    }

    /// <summary>Adds the house, the mast and both arms, which are at least eight metres above the ground.</summary>
    public static void AddSuperstructure(MeshBuilder mesh, Color paint)
    {
        AddHouse(mesh, paint);
        AddArm(mesh, new(2.6f, 10, 2), new(1.8f, 9.6f, WheelArmEnd), 3.6f, 1.8f, paint);
        AddArm(mesh, new(3, 14, -10), new(2.8f, 15.5f, -40), 2.6f, 2.2f, paint); // the arm of the counterweight
        mesh.UsePaint(PropColors.Steel).AddBox(_counterweightCentre, new(10, 8, 8), 0.5f);
        mesh.UsePaint(paint).AddBox(_counterweightCentre - Vector3.UnitY, new(10.2f, 1.4f, 8.2f));
        AddMast(mesh, paint);
    }

    /// <summary>Adds the part of the superstructure that stops shells: the house, and the arm of the bucket wheel.</summary>
    public static void AddSuperstructureCollider(MeshBuilder mesh) => mesh.AddPlate(-3, 3, 0.1f,
        new(-11, 8.4f), new(WheelArmEnd, 9.2f), new(WheelArmEnd, 12), new(2, HouseTop), new(-11, HouseTop));

    /// <summary>Adds the bucket wheel, which cuts into the rock.</summary>
    public static void AddBucketWheel(MeshBuilder mesh, Color paint)
    {
        const int bucketCount = 10;
        const float width = 3, radius = 7.8f;
        mesh.UsePaint(PropColors.Steel).AddLathe(_wheelCentre - Vector3.UnitX * (width / 2), Vector3.UnitX, bucketCount * 2,
            ring => ring is 1 or 3 ? paint : null,
            new(0, 0.1f), new(0, 4), new(0, radius), new(width, radius), new(width, 4), new(width, 0.1f));
        for (var i = 0; i < bucketCount; i++)
        {
            mesh.UsePaint(i % 2 == 0 ? PropColors.Steel.Shade(0.8f) : PropColors.Steel);
            var rotation = Matrix4x4.CreateRotationX(i * MathF.Tau / bucketCount);
            mesh.WithTransform(rotation * Matrix4x4.CreateTranslation(_wheelCentre), AddBucket);
        }

        void AddBucket() => mesh.AddPlate(-2, 2, 0.15f, new(-1.4f, 7.2f), new(1.5f, 7.2f), new(1.9f, 9.8f), new(-0.4f, 9.3f));
    }

    private static void AddHouse(MeshBuilder mesh, Color paint)
    {
        const float width = 13, centreZ = -4;
        mesh.UsePaint(paint).AddBox(new(0, HouseCentreHeight, centreZ), new(width, HouseHeight, 15), 0.5f);
        mesh.UsePaint(PropColors.Glass).AddBox(new(0, 13, centreZ), new(width + 0.1f, 1.7f, 11));
        mesh.WithMirroredCopy(() => mesh.AddToWall(90, width / 2, AddSideDetails, isLarge: true));
        mesh.AddToWall(180, 11.5f, () => mesh.AddVent(0, 11, 8, 1.8f, PropColors.Steel), isLarge: true);
        mesh.UsePaint(_cabinColor).AddBox(new(5.6f, 12, 7.5f), new(3.6f, 3.6f, 4.4f), 0.3f); // the driver's cabin
        mesh.UsePaint(PropColors.Glass).AddBox(new(5.6f, 12.4f, 9.75f), new(3, 1.8f, 0.1f));

        void AddSideDetails()
        {
            mesh.AddVent(2.4f, 10.2f, 5, 1.5f, PropColors.Steel);
            mesh.AddDoor(8.6f, 8.4f, PropColors.Steel, _cabinColor);
        }
    }

    /// <summary>Adds the mast, and the cables that hold both arms.</summary>
    private static void AddMast(MeshBuilder mesh, Color paint)
    {
        mesh.WithMirroredCopy(() =>
        {
            mesh.UsePaint(paint);
            Industry.AddBeam(mesh, new(4.8f, 15, -2), _mastTop + Vector3.UnitX * 1.4f, 0.9f);
            Industry.AddBeam(mesh, new(4.8f, 15, -10), _mastTop + Vector3.UnitX * 1.4f, 0.6f);
            mesh.UsePaint(PropColors.Cable);
            foreach (var end in new Vector3[] { new(1.8f, 12, 44), new(2.3f, 13.6f, 22), new(3, 18, -39) })
                Industry.AddBeam(mesh, _mastTop + Vector3.UnitX, end, 0.24f);
        });
        mesh.UsePaint(paint);
        foreach (var (y, halfWidth) in new[] { (22f, 3.8f), (30f, 2.7f) }) // cross-pieces
            mesh.AddBox(new(0, y, -4.6f), new(halfWidth * 2, 0.7f, 0.7f));
        mesh.UsePaint(_cabinColor).AddBox(_mastTop, new(4.4f, 1.6f, 2.4f), 0.3f);
    }

    /// <summary>Adds an arm with a conveyor belt. It has two bars on each side, with struts between them.</summary>
    /// <param name="root">The point at which the lower bar of the right side begins.</param>
    private static void AddArm(MeshBuilder mesh, Vector3 root, Vector3 tip, float heightAtRoot, float heightAtTip, Color paint)
    {
        const int strutCount = 5;
        mesh.WithMirroredCopy(() =>
        {
            mesh.UsePaint(paint);
            Industry.AddBeam(mesh, root, tip, 0.7f);
            Industry.AddBeam(mesh, root + Vector3.UnitY * heightAtRoot, tip + Vector3.UnitY * heightAtTip, 0.5f);
            for (var i = 1; i <= strutCount; i++)
            {
                var (lowerPoint, upperPoint) =
                    (Vector3.Lerp(root, tip, (i - 1f) / strutCount), Vector3.Lerp(root, tip, i / (float)strutCount));
                var height = float.Lerp(heightAtRoot, heightAtTip, i / (float)strutCount);
                Industry.AddBeam(mesh, lowerPoint, upperPoint + Vector3.UnitY * height, 0.32f);
            }
        });
        mesh.UsePaint(PropColors.Rubber).AddPlate(-1.4f, 1.4f, 0.05f,
            new(root.Z, root.Y + 0.4f), new(tip.Z, tip.Y + 0.4f), new(tip.Z, tip.Y + 0.9f), new(root.Z, root.Y + 0.9f));
    }
}
