namespace Fenwaith.Content;

/// <summary>The giant digger's four crawlers, as high as a vehicle, and the ring on which the digger turns.</summary>
internal sealed class DiggerUndercarriage(MeshBuilder mesh, Color paint)
{
    // centre and size of the crawler on the right in front
    private const float CrawlerX = 8, CrawlerZ = 7.5f, CrawlerHalfWidth = 1.9f, CrawlerHalfLength = 6.4f;

    /// <summary>Height at which the crawlers are longest.</summary>
    private const float CrawlerMiddle = 1.4f;

    private static readonly Vector3 _frameSize = new(20, 3, 17);

    /// <summary>Size of the box that closes the space between the crawlers, so that no vehicle drives in.</summary>
    private static readonly Vector3 _baseSize = new(12.4f, 4.2f, 25.6f);

    private static readonly int[] _signs = [-1, 1];

    public void AddParts()
    {
        AddCrawlers();
        AddFrame();
        AddSide(Facing.Right);
        AddSide(Facing.Left);
        AddEnd(Facing.Front);
        AddEnd(Facing.Back);
    }

    private void AddCrawlers()
    {
        const float bottom = -0.5f, top = 3.3f, flatHalfLength = 5.2f;
        mesh.UsePaint(PropColors.Rubber);
        foreach (var x in new[] { -CrawlerX, CrawlerX })
            foreach (var z in new[] { -CrawlerZ, CrawlerZ })
                mesh.AddPlate(startX: x - CrawlerHalfWidth, endX: x + CrawlerHalfWidth, chamfer: 0.25f,
                    new SidePoint(Z: z - flatHalfLength, Y: bottom), new(z - CrawlerHalfLength, CrawlerMiddle),
                    new(z - flatHalfLength, top), new(z + flatHalfLength, top),
                    new(z + CrawlerHalfLength, CrawlerMiddle), new(z + flatHalfLength, bottom));
    }

    /// <summary>Adds the frame on the crawlers, the box between them, and the ring on which the digger turns.</summary>
    private void AddFrame()
    {
        mesh.UsePaint(PropColors.Steel);
        mesh.AddBox(new(0, 1.6f, 0), _baseSize, bevel: 0.3f);
        mesh.AddBox(new(0, 4.9f, 0), _frameSize, bevel: 0.4f);
        mesh.AddLathe(new(0, 6.2f, 0), Vector3.UnitY, sideCount: 14, new Ring(Distance: 0, Radius: 7.4f), new(2, 7.4f));
    }

    /// <summary>Adds rollers to the crawlers of one side, and details to the frame.</summary>
    private void AddSide(int degrees)
    {
        mesh.AddToWall(degrees, distance: CrawlerX + CrawlerHalfWidth, AddRollers);
        mesh.AddToWall(degrees, distance: _frameSize.X / 2, () => mesh.AddStripes(0, 3.95f, width: 8, height: 0.5f, paint));
        mesh.AddSmallPartsToWall(degrees, distance: _frameSize.X / 2, () =>
        {
            foreach (var x in new[] { -5.2f, 5.2f })
                mesh.UsePaint(PropColors.Steel.Shade(1.1f)).AddPanel(x, 5.1f, width: 4.4f, height: 1.2f);
            mesh.AddLadder(x: 0, bottom: 0.6f, top: 6.2f, paint);
        });
    }

    private void AddRollers()
    {
        mesh.UsePaint(PropColors.Steel);
        foreach (var sign in _signs)
        {
            mesh.AddRectangle(sign * CrawlerZ, 2.5f, width: 9, height: 0.5f); // the beam that holds the rollers
            for (var x = -3.6f; x < 4; x += 2.4f)
                mesh.AddDisc(new(sign * CrawlerZ + x, 1, 0.06f), Vector3.UnitZ, radius: 0.95f, sideCount: 8);
        }
    }

    /// <summary>Adds details to the front or the back, with track plates where the tracks rise.</summary>
    private void AddEnd(int degrees)
    {
        const float crawlerEnd = CrawlerZ + CrawlerHalfLength, lean = 0.63f; // of the tracks above and below their middle
        mesh.AddSmallPartsToWall(degrees, crawlerEnd, () => AddTrackPlates(lowestY: 0.5f), footHeight: CrawlerMiddle, lean);
        mesh.AddSmallPartsToWall(degrees, crawlerEnd, () => AddTrackPlates(lowestY: -1.6f), footHeight: CrawlerMiddle, -lean);
        mesh.AddToWall(degrees, distance: _baseSize.Z / 2, () => mesh.AddVent(0, 1.9f, width: 7, height: 1.6f, PropColors.Steel));
        mesh.AddToWall(degrees, distance: _frameSize.Z / 2, () => mesh.AddStripes(0, 4.6f, width: 10, height: 0.7f, paint));
    }

    /// <summary>Adds two plates to each of the two tracks.</summary>
    private void AddTrackPlates(float lowestY)
    {
        mesh.UsePaint(PropColors.Steel.Shade(0.75f));
        foreach (var sign in _signs)
            for (var i = 0; i < 2; i++) mesh.AddRectangle(sign * CrawlerX, lowestY + i, width: 3.3f, height: 0.3f);
    }
}
