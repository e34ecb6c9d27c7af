namespace Fenwaith.Content;

/// <summary>Everything on the deck of a <see cref="SupplyShip"/>: the bridge, the funnel, the mast and the crane.</summary>
internal sealed class ShipSuperstructure(MeshBuilder mesh)
{
    // the lower house, on which the bridge stands
    private const float HouseHalfWidth = 4.3f, HouseFrontZ = -7, BridgeZ = -10.6f;

    public void AddParts() => mesh.WithTransform(SupplyShip.Heel, () =>
    {
        mesh.UsePaint(StationColors.White);
        mesh.AddBox(new(0, 8, HouseFrontZ - 5), new(2 * HouseHalfWidth, 5, 10), bevel: 0.25f);
        mesh.AddBox(new(0, 12, BridgeZ), new(10.4f, 3, 6), bevel: 0.25f);
        AddWindows();
        mesh.AddSmallPartsToWall(new(Facing.Front, HouseFrontZ),
            () => mesh.AddDoor(x: 2.4f, footHeight: 6.5f, PropColors.Steel, StationColors.Orange));
        mesh.WithMirroredCopy(() => mesh.AddSmallPartsToWall(new(Facing.Right, HouseHalfWidth), AddLifebelt));
        mesh.UseFlatPaint(StationColors.Snow).AddBox(new(0, 13.7f, BridgeZ), new(10.6f, 0.5f, 6.2f), bevel: 0.2f); // snow on the roof
        AddFunnel();
        AddMast();
        AddCrane();
    });

    private void AddWindows()
    {
        const float bridgeWindowHeight = 12.3f, size = 1.1f;
        mesh.UsePaint(PropColors.Glass).AddBox(new(0, bridgeWindowHeight, -7.6f), new(9, size, 0.2f));
        foreach (var side in new[] { -1, 1 }) mesh.AddBox(new(side * 5.2f, bridgeWindowHeight, -10.4f), new(0.2f, size, 4.6f));
        foreach (var side in new[] { -1, 1 })
            for (var i = 0; i < 3; i++) mesh.AddBox(new(side * HouseHalfWidth, 8.4f, -9 - i * 3), new(0.12f, 0.9f, 0.9f));
    }

    private void AddLifebelt()
    {
        const float x = 10.5f, y = 8.4f;
        mesh.UsePaint(StationColors.Orange).AddDisc(new(x, y, 0.06f), Vector3.UnitZ, radius: 0.5f, sideCount: 8);
        mesh.UsePaint(StationColors.White).AddDisc(new(x, y, 0.1f), Vector3.UnitZ, radius: 0.27f, sideCount: 8);
    }

    private void AddFunnel() => mesh.UseFlatPaint(StationColors.Snow).AddLathe(new(0, 10, -15.5f), new(0, 1, -0.12f), sideCount: 8,
        new Ring(Distance: 0, Radius: 1.7f, StationColors.Orange),
        new(3.2f, 1.6f, StationColors.White), new(4.2f, 1.6f, StationColors.Orange), new(5.6f, 1.5f));

    private void AddMast()
    {
        const float z = -9.5f;
        mesh.UsePaint(PropColors.Steel).AddLathe(new(0, 13, z), Vector3.UnitY, sideCount: 4, new Ring(0, 0.3f), new(7, 0.1f));
        mesh.AddBox(new(0, 17, z), new(3.4f, 0.18f, 0.18f));
    }

    private void AddCrane()
    {
        const float z = 7;
        mesh.UsePaint(0xF2B134).AddLathe(new(0, 6, z), Vector3.UnitY, sideCount: 4, new Ring(0, 0.7f), new(6, 0.5f));
        mesh.AddLathe(new(0, 11.6f, z), new(0.5f, 0.5f, 1), sideCount: 4, new Ring(0, 0.5f), new(13, 0.2f)); // arm
    }
}
