namespace Fenwaith.Content;

/// <summary>
/// The four crawlers of the giant digger, which are as high as a vehicle, and the ring on which the digger turns. It stands at y = 0.
/// </summary>
internal sealed class DiggerUndercarriage(MeshBuilder mesh, Color paint)
{
    // centre and size of the crawler on the right in front
    private const float CrawlerX = 8, CrawlerZ = 7.5f, CrawlerHalfWidth = 1.9f, CrawlerHalfLength = 6.4f;

    /// <summary>Height at which the crawlers are longest.</summary>
    private const float CrawlerMiddle = 1.4f;

    /// <summary>Size of the frame on the crawlers.</summary>
    private static readonly Vector3 _frameSize = new(20, 3, 17);

    /// <summary>Size of the box that closes the space between the crawlers, so that no vehicle drives in.</summary>
    private static readonly Vector3 _baseSize = new(12.4f, 4.2f, 25.6f);

    private static readonly int[] _signs = [-1, 1];

    public static void AddTo(MeshBuilder mesh, Color paint) => new DiggerUndercarriage(mesh, paint).AddParts();

    private void AddParts()
    {
        AddCrawlers();
        mesh.UsePaint(PropColors.Steel);
        mesh.AddBox(new(0, 1.6f, 0), _baseSize, 0.3f);
        mesh.AddBox(new(0, 4.9f, 0), _frameSize, 0.4f);
        mesh.AddLathe(new(0, 6.2f, 0), Vector3.UnitY, 14, new Ring(0, 7.4f), new(2, 7.4f));
        foreach (var degrees in new[] { 90, 270 })
        {
            mesh.AddToWall(degrees, CrawlerX + CrawlerHalfWidth, AddRollers, isLarge: true);
            mesh.AddToWall(degrees, _frameSize.X / 2, () => mesh.AddStripes(0, 3.95f, 8, 0.5f, paint), isLarge: true);
            mesh.AddToWall(degrees, _frameSize.X / 2, AddFrameSide);
        }
        foreach (var degrees in new[] { 0, 180 }) AddFrontOrBack(degrees);
    }

    private void AddCrawlers()
    {
        const float bottom = -0.5f, top = 3.3f, flatHalfLength = 5.2f;
        mesh.UsePaint(PropColors.Rubber);
        foreach (var x in _signs.Select(static sign => sign * CrawlerX))
            foreach (var z in _signs.Select(static sign => sign * CrawlerZ))
                mesh.AddPlate(x - CrawlerHalfWidth, x + CrawlerHalfWidth, 0.25f,
                    new(z - flatHalfLength, bottom), new(z - CrawlerHalfLength, CrawlerMiddle), new(z - flatHalfLength, top),
                    new(z + flatHalfLength, top), new(z + CrawlerHalfLength, CrawlerMiddle), new(z + flatHalfLength, bottom));
    }

    private void AddRollers()
    {
        mesh.UsePaint(PropColors.Steel);
        foreach (var sign in _signs)
        {
            mesh.AddRectangle(sign * CrawlerZ, 2.5f, 9, 0.5f);
            for (var x = -3.6f; x < 4; x += 2.4f) mesh.AddDisc(new(sign * CrawlerZ + x, 1, 0.06f), Vector3.UnitZ, 0.95f, 8);
        }
    }

    private void AddFrameSide()
    {
        foreach (var x in new[] { -5.2f, 5.2f }) mesh.UsePaint(PropColors.Steel.Shade(1.1f)).AddPanel(x, 5.1f, 4.4f, 1.2f);
        mesh.AddLadder(0, 0.6f, 6.2f, paint);
    }

    private void AddFrontOrBack(int degrees)
    {
        const float crawlerEnd = CrawlerZ + CrawlerHalfLength, slope = 0.63f;
        mesh.AddToWall(degrees, crawlerEnd, () => AddTrackPlates(0.5f), footHeight: CrawlerMiddle, lean: slope);
        mesh.AddToWall(degrees, crawlerEnd, () => AddTrackPlates(-1.6f), footHeight: CrawlerMiddle, lean: -slope);
        mesh.AddToWall(degrees, _baseSize.Z / 2, () => mesh.AddVent(0, 1.9f, 7, 1.6f, PropColors.Steel), isLarge: true);
        mesh.AddToWall(degrees, _frameSize.Z / 2, () => mesh.AddStripes(0, 4.6f, 10, 0.7f, paint), isLarge: true);
    }

    /// <summary>Adds the track plates at the ends of the crawlers, where the tracks rise.</summary>
    private void AddTrackPlates(float lowestY)
    {
        mesh.UsePaint(PropColors.Steel.Shade(0.75f));
        foreach (var sign in _signs)
            for (var i = 0; i < 2; i++) mesh.AddRectangle(sign * CrawlerX, lowestY + i, 3.3f, 0.3f);
    }
}
