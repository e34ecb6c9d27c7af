namespace Fenwaith.Content;

/// <summary>The lower part of the giant digger: four tracks, a frame on them, and the ring on which the digger turns.</summary>
internal sealed class DiggerUndercarriage(MeshBuilder mesh, Color paint)
{
    // centre and size of the track on the right in front
    private const float TrackX = 8, TrackZ = 7.5f, TrackHalfWidth = 1.9f, TrackHalfLength = 6.4f;
    private const float TrackCentreHeight = 1.4f; // where the track is longest
    private static readonly Vector3 _frameCentre = new(0, 4.9f, 0), _frameSize = new(20, 3, 17);

    /// <summary>Centre of the box that closes the space between the tracks, so that no vehicle drives in.</summary>
    private static readonly Vector3 _baseCentre = new(0, 1.6f, 0);

    private static readonly Vector3 _baseSize = new(12.4f, 4.2f, 25.6f);

    public void AddParts()
    {
        AddTracks();
        AddFrame();
        AddSide(Facing.Right);
        AddSide(Facing.Left);
        AddEnd(Facing.Front);
        AddEnd(Facing.Back);
    }

    private void AddTracks()
    {
        const float bottom = -0.5f, top = 3.3f, flatHalfLength = 5.2f;
        mesh.UsePaint(PropColors.Rubber);
        foreach (var x in new[] { -TrackX, TrackX })
            foreach (var z in new[] { -TrackZ, TrackZ })
                mesh.AddPlate(startX: x - TrackHalfWidth, endX: x + TrackHalfWidth, chamfer: 0.25f,
                    new SidePoint(Z: z - flatHalfLength, Y: bottom), new(z - TrackHalfLength, TrackCentreHeight),
                    new(z - flatHalfLength, top), new(z + flatHalfLength, top),
                    new(z + TrackHalfLength, TrackCentreHeight), new(z + flatHalfLength, bottom));
    }

    private void AddFrame()
    {
        const float ringBottom = 6.2f, ringHeight = 2, ringRadius = 7.4f;
        mesh.UsePaint(PropColors.Steel);
        mesh.AddBox(_baseCentre, _baseSize, bevel: 0.3f);
        mesh.AddBox(_frameCentre, _frameSize, bevel: 0.4f);
        mesh.AddLathe(new(0, ringBottom, 0), Vector3.UnitY, sideCount: 14,
            new Ring(Distance: 0, Radius: ringRadius), new(ringHeight, ringRadius));
    }

    private void AddSide(int degrees)
    {
        mesh.AddToWall(new(degrees, TrackX + TrackHalfWidth), AddRollers);
        mesh.AddToWall(new(degrees, _frameSize.X / 2), () => mesh.AddStripes(0, 3.95f, width: 8, height: 0.5f, paint));
        mesh.AddSmallPartsToWall(new(degrees, _frameSize.X / 2), () =>
        {
            foreach (var x in new[] { -5.2f, 5.2f })
                mesh.UsePaint(PropColors.Steel.Shade(1.1f)).AddPanel(x, 5.1f, width: 4.4f, height: 1.2f);
            mesh.AddLadder(x: 0, bottom: 0.6f, top: 6.2f, paint);
        });
    }

    private void AddRollers()
    {
        const int rollerCount = 4;
        const float firstRollerX = -3.6f, rollerSpacing = 2.4f;
        mesh.UsePaint(PropColors.Steel);
        foreach (var trackX in new[] { -TrackZ, TrackZ }) // on the wall, x runs along the digger
        {
            mesh.AddRectangle(trackX, 2.5f, width: 9, height: 0.5f); // the beam that holds the rollers
            for (var i = 0; i < rollerCount; i++)
                mesh.AddDisc(new(trackX + (firstRollerX + i * rollerSpacing), 1, 0.06f), Vector3.UnitZ, radius: 0.95f, sideCount: 8);
        }
    }

    private void AddEnd(int degrees)
    {
        const float trackLean = 0.63f; // of the end of the track above its centre; below it, it leans the other way
        var upperTrackEnd = new Wall(degrees, TrackZ + TrackHalfLength, TrackCentreHeight, trackLean);
        mesh.AddSmallPartsToWall(upperTrackEnd, () => AddTrackPlates(lowestY: 0.5f));
        mesh.AddSmallPartsToWall(upperTrackEnd with { Lean = -trackLean }, () => AddTrackPlates(lowestY: -1.6f));
        mesh.AddToWall(new(degrees, _baseSize.Z / 2), () => mesh.AddVent(0, 1.9f, width: 7, height: 1.6f, PropColors.Steel));
        mesh.AddToWall(new(degrees, _frameSize.Z / 2), () => mesh.AddStripes(0, 4.6f, width: 10, height: 0.7f, paint));
    }

    private void AddTrackPlates(float lowestY)
    {
        mesh.UsePaint(PropColors.Steel.Shade(0.75f));
        foreach (var x in new[] { -TrackX, TrackX })
            for (var i = 0; i < 2; i++) mesh.AddRectangle(x, lowestY + i, width: 3.3f, height: 0.3f);
    }
}
