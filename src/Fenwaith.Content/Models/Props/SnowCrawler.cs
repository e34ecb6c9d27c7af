namespace Fenwaith.Content;

/// <summary>An abandoned tracked truck of the station, 9 m long along z. It stands on the origin.</summary>
internal sealed class SnowCrawler(MeshBuilder mesh)
{
    private const float TrackX = 1.9f, TrackHalfWidth = 0.6f, ChassisLength = 8.4f;

    // the box behind the cabin
    private static readonly Vector3 _loadCentre = new(0, 3.2f, -1.6f), _loadSize = new(4.4f, 3, 5.2f);

    public void AddParts()
    {
        AddTracks();
        mesh.UsePaint(PropColors.Steel).AddBox(new(0, 1.5f, 0), new(4, 0.6f, ChassisLength), bevel: 0.1f);
        mesh.UsePaint(StationColors.Orange).AddBox(_loadCentre, _loadSize, bevel: 0.25f);
        AddCabin();
        mesh.UseFlatPaint(StationColors.Snow).AddBox(_loadCentre with { Y = 4.85f }, new(4.2f, 0.4f, 5), bevel: 0.2f); // snow on the load
        mesh.UsePaint(PropColors.Steel) // antenna
            .AddLathe(new(1.6f, 4.6f, 0.4f), Vector3.UnitY, sideCount: 4, new Ring(Distance: 0, Radius: 0.14f), new(2.6f, 0.05f));
        mesh.WithMirroredCopy(() =>
        {
            mesh.AddSmallPartsToWall(new(Facing.Right, TrackX + TrackHalfWidth), AddRollers);
            mesh.AddToWall(new(Facing.Right, _loadSize.X / 2), AddLoadSide);
        });
        mesh.AddToWall(new(Facing.Back, ChassisLength / 2),
            () => mesh.AddDoor(x: 0, footHeight: 1.85f, PropColors.Steel, StationColors.White));
    }

    private void AddTracks()
    {
        mesh.UsePaint(0x2F3138);
        foreach (var x in new[] { -TrackX, TrackX })
            mesh.AddPlate(startX: x - TrackHalfWidth, endX: x + TrackHalfWidth, chamfer: 0.1f,
                new SidePoint(Z: -3.42f, Y: -0.7f), new(-4.4f, 0.6f),
                new(-3.6f, 1.3f), new(3.6f, 1.3f), new(4.4f, 0.7f), new(3.46f, -0.7f));
    }

    private void AddCabin()
    {
        const float windowHeight = 3.3f, windowSize = 0.9f;
        mesh.UsePaint(StationColors.White).AddBox(new(0, 2.9f, 2.6f), new(4.2f, 2.4f, 2.9f), bevel: 0.3f, taper: 0.9f);
        mesh.UsePaint(PropColors.Glass).AddBox(new(0, windowHeight, 3.98f), new(3.3f, windowSize, 0.2f));
        foreach (var side in new[] { -1, 1 }) mesh.AddBox(new(side * 1.98f, windowHeight, 2.7f), new(0.2f, windowSize, 1.6f));
    }

    private void AddRollers()
    {
        mesh.UsePaint(PropColors.Steel.Shade(0.85f));
        for (var x = -2.7f; x < 3; x += 1.8f) mesh.AddDisc(new(x, 0.3f, 0.05f), Vector3.UnitZ, radius: 0.6f, sideCount: 6);
    }

    private void AddLoadSide()
    {
        mesh.UsePaint(StationColors.White).AddRectangle(1.6f, 4.1f, width: 5, height: 0.35f);
        mesh.AddVent(3, 2.8f, width: 1.4f, height: 1, PropColors.Steel);
    }
}
