namespace Fenwaith.Content;

/// <summary>Half an arch of a giant skeleton's ribs. Two halves form a gate. It stands on the origin.</summary>
/// <param name="Side">1 for the right half, which carries a piece of the spine; -1 for the left one.</param>
internal sealed record GiantRib(int Side)
{
    private const float FirstDegrees = -22, HalfWidth = 7.2f, Height = 8, CentreHeight = 1.3f;

    public void AddTo(MeshBuilder mesh)
    {
        mesh.UsePaint(0xFBF3E0);
        AddArc(mesh, lastDegrees: 90, pieceCount: mesh.IsDetailed ? 7 : 3);
        if (Side == 1) mesh.AddBox(new(0, 9.5f, 0), new(1.3f, 1.5f, 2.9f), bevel: 0.2f, taper: 0.6f);
    }

    /// <summary>Adds a collider for the lower part. Vehicles can drive through the arch.</summary>
    public void AddCollider(MeshBuilder mesh) => AddArc(mesh, lastDegrees: 30, pieceCount: 2);

    private void AddArc(MeshBuilder mesh, float lastDegrees, int pieceCount) =>
        mesh.AddLoft([.. Enumerable.Range(0, pieceCount + 1).Select(
            i => CreateRing(float.DegreesToRadians(float.Lerp(FirstDegrees, lastDegrees, (float)i / pieceCount))))]);

    private Vector3[] CreateRing(float angle)
    {
        const float minRadius = 0.24f, extraRadius = 0.42f, thickestAngle = 0.5f;
        var (sin, cos) = MathF.SinCos(angle);
        var centre = new Vector3(cos * HalfWidth * Side, CentreHeight + sin * Height, 0);
        var radius = minRadius + extraRadius * MathF.Pow(MathF.Cos(angle - thickestAngle), 2);
        Vector3 outward = new Vector3(cos * Side, sin, 0) * radius, forward = new(0, 0, radius);
        return [centre + outward, centre + forward, centre - outward, centre - forward];
    }
}
