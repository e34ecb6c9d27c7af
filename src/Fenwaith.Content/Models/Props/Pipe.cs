namespace Fenwaith.Content;

/// <summary>A piece of pipe along z on three supports, which vehicles can use as cover. It stands on the origin.</summary>
internal sealed class Pipe(MeshBuilder mesh, Color color, Color accentColor)
{
    private const float Length = 12, Radius = 0.85f, InnerRadius = 0.7f, AxisHeight = 1.5f;

    public void AddParts()
    {
        mesh.UsePaint(color).AddLathe(new(0, AxisHeight, -Length / 2), Vector3.UnitZ, sideCount: 8,
            new Ring(Distance: 0, Radius: 0, PropColors.Rubber), new(0, InnerRadius), new(0, Radius), // near end
            new(5.2f, Radius, accentColor), new(6.8f, Radius), // a band
            new(Length, Radius), new(Length, InnerRadius, PropColors.Rubber), new(Length, 0)); // far end
        mesh.UsePaint(PropColors.Iron);
        foreach (var z in new[] { -4.8f, 0, 4.8f }) mesh.AddBox(new(0, 0.4f, z), new(1.5f, 1.6f, 0.7f)); // supports
        if (mesh.IsDetailed) mesh.WithThinParts(AddCollars);
        foreach (var side in new[] { -1, 1 })
            mesh.AddSmallPartsToWall(new(side * Facing.Right, 0.785f, FootHeight: AxisHeight), () => AddArrows(side));
    }

    private void AddCollars()
    {
        const float collarRadius = 0.92f, width = 0.24f;
        mesh.UsePaint(color.Shade(0.72f));
        foreach (var z in new[] { -2.5f, 2.3f })
            mesh.AddLathe(new(0, AxisHeight, z), Vector3.UnitZ, sideCount: 8, new Ring(0, collarRadius), new(width, collarRadius));
    }

    private void AddArrows(int directionSign)
    {
        const float halfHeight = 0.24f, protrusion = 0.06f;
        mesh.UsePaint(accentColor);
        foreach (var x in new[] { -3.4f, 3.4f })
        {
            float neckX = x + directionSign * 0.4f, tipX = neckX + directionSign * 0.45f;
            mesh.AddRectangle(x, 0, width: 0.8f, height: 0.14f, protrusion);
            mesh.AddTriangle(new(tipX, 0, protrusion), new(neckX, -halfHeight * directionSign, protrusion),
                new(neckX, halfHeight * directionSign, protrusion));
        }
    }
}
