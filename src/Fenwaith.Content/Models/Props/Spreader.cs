namespace Fenwaith.Content;

/// <summary>A machine on tracks that piles up waste rock. Vehicles can drive below its belt along z.</summary>
internal sealed class Spreader(MeshBuilder mesh, Color paint)
{
    public static readonly Vector3 BeltStart = new(0, 5.2f, 2);
    public static readonly Vector3 BeltEnd = new(0, 9.6f, 25);
    public static readonly Vector3 HeapTop = new(0, 0.9f, 26.4f); // the point at which rock from the belt lands

    private static readonly Vector3 _mastTop = new(0, 12, -1.6f), _counterweight = new(0, 6.4f, -10);

    // the house on the tracks
    private static readonly Vector3 _houseCentre = new(0, 3.6f, -0.8f), _houseSize = new(3.8f, 2.8f, 5.6f);
    private static readonly float _houseTop = _houseCentre.Y + _houseSize.Y / 2;

    // the driver's cabin beside the boom
    private static readonly Vector3 _cabinCentre = new(1.8f, 4, 2), _cabinSize = new(1.3f, 2.2f, 2.4f);

    private const float TrackInnerX = 1, TrackOuterX = 2.4f;
    private const int PanelCount = 6; // sections of the boom, each with a strut
    private const float BoomHeight = 1.1f, BoomX = 1.1f; // the boom consists of one truss on each side of the belt
    private const float BeltUnderside = -0.4f; // relative to the height at which the rock lies

    public static void AddCollider(MeshBuilder mesh) => mesh.AddBox(new(0, 1.8f, 0), new(4.8f, 5.4f, 7.2f));

    /// <summary>Adds the rock that falls off the belt, and the heap below it. Vehicles drive through both.</summary>
    public static void AddFreshSpoil(MeshBuilder mesh, Color color)
    {
        var heapBase = HeapTop with { Y = 0 };
        mesh.UseFlatPaint(color)
            .AddLathe(heapBase, Vector3.UnitY, sideCount: 9, new Ring(Distance: -0.5f, Radius: 4.2f), new(0.25f, 2.6f), new(1.1f, 0.5f));
        mesh.UseFlatPaint(color.Shade(1.12f)).AddLathe(heapBase, BeltEnd + Vector3.UnitZ * 0.6f - heapBase, sideCount: 5,
            new Ring(0.8f, 0.7f), new(5, 0.4f), new(BeltEnd.Y - 0.4f, 0.55f));
    }

    public void AddParts()
    {
        mesh.WithMirroredCopy(() =>
        {
            AddTrack();
            AddMastAndBoom();
            AddCables();
            mesh.AddToWall(new(Facing.Right, TrackOuterX), AddRollers);
            mesh.AddToWall(new(Facing.Right, _houseSize.X / 2),
                () => mesh.AddVent(1.3f, 3.7f, width: 2.6f, height: 1.2f, PropColors.Steel));
        });
        AddBody();
        mesh.UsePaint(PropColors.Rubber).AddLoft([GetBeltSection(BeltStart), GetBeltSection(BeltEnd)]);
        mesh.UseGlow(PropColors.WarningLight).AddBall(_mastTop + new Vector3(0, 0.5f, 0), new(0.28f), 0);
    }

    private void AddTrack() => mesh.UsePaint(PropColors.Rubber).AddPlate(TrackInnerX, TrackOuterX, chamfer: 0.15f,
        new SidePoint(Z: -3, Y: -0.9f), new(-3.6f, 0.7f), new(-3, 1.5f), new(3, 1.5f), new(3.6f, 0.7f), new(3, -0.9f));

    private void AddRollers()
    {
        const int rollerCount = 4;
        mesh.UsePaint(PropColors.Steel);
        for (var i = 0; i < rollerCount; i++) mesh.AddDisc(new(-2.4f + i * 1.6f, 0.4f, 0.06f), Vector3.UnitZ, radius: 0.6f, sideCount: 8);
    }

    private void AddMastAndBoom()
    {
        mesh.UsePaint(paint);
        Beam.Add(mesh, new(1.5f, _houseTop, -0.4f), _mastTop, width: 0.42f);
        Beam.AddThin(mesh, new(BoomX, _houseTop, -2), _counterweight + Vector3.UnitX, width: 0.5f);
        Beam.Add(mesh, GetBoomPoint(0, height: 0), GetBoomPoint(PanelCount, height: 0), width: 0.34f);
        Beam.AddThin(mesh, GetBoomPoint(1, BoomHeight), GetBoomPoint(PanelCount - 1, BoomHeight), width: 0.24f);
        // a zigzag of struts, one for each panel, of which only the first and the last are visible from far away
        for (var i = 0; i < PanelCount; i++)
        {
            if (!mesh.IsDetailed && i is not (0 or PanelCount - 1)) continue;
            var (lowerEnd, upperEnd) = i % 2 == 0 ? (i, i + 1) : (i + 1, i);
            Beam.AddThin(mesh, GetBoomPoint(lowerEnd, height: 0), GetBoomPoint(upperEnd, BoomHeight), width: 0.16f);
        }
    }

    private void AddCables()
    {
        const float width = 0.14f;
        mesh.UsePaint(PropColors.Cable);
        Beam.AddThin(mesh, _mastTop, _counterweight + new Vector3(1, 1.2f, 0), width);
        Beam.AddThin(mesh, _mastTop, GetBoomPoint(PanelCount - 1, BoomHeight), width);
        if (mesh.IsDetailed) Beam.AddThin(mesh, _mastTop, GetBoomPoint(PanelCount / 2, BoomHeight), width);
    }

    private void AddBody()
    {
        mesh.UsePaint(PropColors.Steel);
        mesh.AddBox(new(0, 1.2f, 0), new(2.6f, 2.4f, 5));
        mesh.AddBox(_counterweight, new(3.2f, 2.6f, 2.4f), bevel: 0.25f);
        mesh.WithUndersides(() =>
        {
            mesh.UsePaint(paint).AddBox(_houseCentre, _houseSize, bevel: 0.25f);
            mesh.UsePaint(PropColors.Cabin).AddBox(_cabinCentre, _cabinSize, bevel: 0.15f);
        });
        mesh.UsePaint(PropColors.Cabin).AddBox(BeltEnd + new Vector3(0, 0.2f, 0.4f), new(2.5f, 1.6f, 1.6f), bevel: 0.2f);
        mesh.AddSmallPartsToWall(new(Facing.Back, _houseSize.Z / 2 - _houseCentre.Z),
            () => mesh.AddStripes(0, 2.7f, width: 3.2f, height: 0.45f, paint));
        mesh.UsePaint(PropColors.Glass).AddBox(_cabinCentre + new Vector3(0, 0.3f, 0.1f), new(1.36f, 0.9f, 2.3f));
    }

    /// <summary>Returns a point on the right side of the boom, where a panel begins.</summary>
    private static Vector3 GetBoomPoint(int panelIndex, float height) =>
        Vector3.Lerp(BeltStart, BeltEnd, panelIndex / (float)PanelCount) + new Vector3(BoomX, height + BeltUnderside, 0);

    private static Vector3[] GetBeltSection(Vector3 centre)
    {
        const float halfWidth = 0.9f, top = -0.1f, bottom = BeltUnderside;
        Vector3[] outline = [new(halfWidth, top, 0), new(halfWidth, bottom, 0), new(-halfWidth, bottom, 0), new(-halfWidth, top, 0)];
        return [.. outline.Select(offset => centre + offset)];
    }
}
