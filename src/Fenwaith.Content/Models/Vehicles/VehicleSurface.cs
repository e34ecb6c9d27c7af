namespace Fenwaith.Content;

/// <summary>The solid surface of a finished vehicle, to which luggage and emblems are attached.</summary>
/// <param name="thicknessFactor">Thickness of attached parts, relative to how they are built.</param>
internal sealed class VehicleSurface(MeshBuilder mesh, float thicknessFactor)
{
    // Metres from the centre of the vehicle, beyond all of its parts.
    private const float OuterDistance = 6, OuterHeight = 3;

    private readonly Mesh _surface = Mesh.FromTriangles([.. mesh.Vertices.Where(static corner => !corner.IsThin)]);

    public void AttachToBack(float x, float y, Action buildPart) => AttachPart(new(x, y, -OuterDistance), Vector3.UnitZ, buildPart);
    public void AttachFromAbove(float x, float z, Action buildPart) => AttachPart(new(x, OuterHeight, z), -Vector3.UnitY, buildPart);

    /// <param name="side">1 for the right side, and -1 for the left one.</param>
    public void AttachToSide(int side, float y, float z, Action buildPart) =>
        AttachPart(new(side * OuterDistance, y, z), new(-side, 0, 0), buildPart);

    /// <summary>Attaches a part to the first surface that a ray hits, so that the part fits the hulls of all nations.</summary>
    public void AttachPart(Vector3 origin, Vector3 direction, Action buildPart)
    {
        if (_surface.Raycast(origin, direction, out var normal, out var distance))
            BuildOnSurface(origin + direction * distance, Vector3.Normalize(normal), buildPart);
    }

    /// <summary>Builds a part whose y axis points away from the surface, and z up or, on a roof, forwards.</summary>
    public void BuildOnSurface(Vector3 position, Vector3 normal, Action buildPart)
    {
        var sideAxis = Vector3.Normalize(Vector3.Cross(normal, normal.Y > 0.97f ? Vector3.UnitZ : Vector3.UnitY));
        var upAxis = Vector3.Cross(sideAxis, normal);
        var outwardAxis = normal * thicknessFactor;
        var transform = new Matrix4x4(
            sideAxis.X, sideAxis.Y, sideAxis.Z, 0,
            outwardAxis.X, outwardAxis.Y, outwardAxis.Z, 0,
            upAxis.X, upAxis.Y, upAxis.Z, 0,
            position.X, position.Y, position.Z, 1);
        mesh.WithTransform(transform, buildPart);
    }
}
