namespace Fenwaith.Content;

/// <summary>A watchtower: a cabin on four legs, which reach below the ground, for slopes. It stands on the origin.</summary>
internal sealed class Watchtower(MeshBuilder mesh, Color frameColor, Color cabinColor, Color accentColor)
{
    // Height of the lower edge of the windows, from which all other heights follow.
    private const float SillHeight = 7.6f;

    private const float CabinWidth = 3;

    public void AddParts()
    {
        AddLegs();
        AddCabin();
        AddRoof();
        for (var degrees = 0; degrees < 360; degrees += 90) mesh.AddToWall(new(degrees, CabinWidth / 2), AddBand);
        mesh.AddSmallPartsToWall(new(Facing.Front, CabinWidth / 2), AddLadder);
        // ladders are visible from one side only, so a second one forms the back, which players see between the tower's legs
        mesh.AddSmallPartsToWall(new(Facing.Back, -1.7f), AddLadder);
    }

    private void AddLegs()
    {
        const float footDistance = 1.5f, lean = 0.09f;
        mesh.UsePaint(frameColor);
        foreach (var sideX in new[] { -1, 1 })
            foreach (var sideZ in new[] { -1, 1 })
                mesh.AddLathe(new(footDistance * sideX, -0.4f, footDistance * sideZ), new(-lean * sideX, 1, -lean * sideZ), sideCount: 4,
                    new Ring(Distance: 0, Radius: 0.16f), new(SillHeight - 1, 0.12f));
        mesh.WithUndersides(() => // frames that connect the legs
        {
            for (var i = 0; i < 2; i++) mesh.AddBox(new(0, 2 + i * 2.2f, 0), new(2.8f - i * 0.4f, 0.14f, 2.8f - i * 0.4f));
        });
    }

    private void AddCabin()
    {
        mesh.UsePaint(cabinColor).AddBox(new(0, SillHeight - 0.7f, 0), new(CabinWidth, 1.4f, CabinWidth), bevel: 0.12f);
        mesh.UsePaint(PropColors.Opening).AddBox(new(0, SillHeight + 0.35f, 0), new(2.6f, 0.7f, 2.6f));
    }

    private void AddRoof()
    {
        const float antennaX = 0.8f, antennaBottom = 1, antennaLength = 2.6f; // the height is measured from the sill
        mesh.UsePaint(accentColor).AddBox(new(0, SillHeight + 0.9f, 0), new(3.5f, 0.4f, 3.5f), bevel: 0.2f, taper: 0.8f);
        mesh.UsePaint(frameColor).AddLathe(new(antennaX, SillHeight + antennaBottom, antennaX), Vector3.UnitY, sideCount: 4,
            new Ring(0, 0.06f), new(antennaLength, 0.03f));
        mesh.UseGlow(PropColors.WarningLight).AddBall(new(antennaX, SillHeight + (antennaBottom + antennaLength), antennaX), new(0.12f), 0);
    }

    private void AddBand() => mesh.UsePaint(accentColor).AddRectangle(0, SillHeight - 1.05f, width: 2.9f, height: 0.3f);
    private void AddLadder() => mesh.AddLadder(x: 0, bottom: -0.4f, top: SillHeight - 0.4f, frameColor);
}
