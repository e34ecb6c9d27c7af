namespace Fenwaith.Content;

/// <summary>The rocket boxes of a vehicle, which are open at the front. All of them follow the same joint.</summary>
internal sealed class RocketBoxes
{
    private readonly List<Vector3> _tubePositions = [];

    public IReadOnlyList<Vector3> TubePositions => _tubePositions;

    public byte Joint { get; private set; }

    /// <summary>Adds a box. Vehicles with only one box carry it on the left.</summary>
    /// <param name="bracketOffset">Offset from the box to the end of its bracket. The largest boxes touch the hull and need none.</param>
    public void AddBox(ModelBuilder model, Vector3 centre, float size, Vector3 bracketOffset = default)
    {
        var (launcher, mesh) = (model.Design.Armament.Launcher, model.Mesh);
        if (launcher.BoxCount == 1 && !mesh.IsMirrored) return;
        var cellSize = size / 3;
        var boxSize = new Vector3(launcher.ColumnCount * cellSize + 0.1f, launcher.RowCount * cellSize + 0.1f, size * 1.7f);
        if (bracketOffset != default && launcher.TubesPerBox < 9)
        {
            var bracketSize = Vector3.Max(Vector3.Abs(bracketOffset), new(0.18f, 0.16f, boxSize.Z * 0.4f));
            mesh.UsePaint(VehiclePaints.Gunmetal).AddBox(centre + bracketOffset / 2, bracketSize);
        }
        model.UseSecondaryPaint().AddBox(centre, boxSize, bevel: 0.04f);
        mesh.UsePaint(model.Paints.Accent) // a band around the box
            .AddBox(centre + new Vector3(0, 0, -boxSize.Z * 0.18f), new(boxSize.X + 0.03f, boxSize.Y + 0.03f, 0.09f));
        Joint = mesh.Joint;
        for (var i = 0; i < launcher.TubesPerBox; i++)
            AddTube(model, centre + new Vector3(launcher.GetTubeCell(i) * cellSize, boxSize.Z / 2), cellSize);
    }

    private void AddTube(ModelBuilder model, Vector3 position, float cellSize)
    {
        _tubePositions.Add(Vector3.Transform(position, model.Mesh.Transform));
        if (model.IsLowDetail) return;
        model.Mesh.UsePaint(VehiclePaints.GapColor)
            .AddDisc(position + Vector3.UnitZ * 0.006f, Vector3.UnitZ, radius: cellSize * 0.44f, sideCount: 6);
        model.Mesh.UsePaint(model.Paints.Light)
            .AddDisc(position + Vector3.UnitZ * 0.012f, Vector3.UnitZ, radius: cellSize * 0.2f, sideCount: 4);
    }
}
