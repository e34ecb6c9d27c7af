namespace Fenwaith.Content;

/// <summary>A cactus with ribbed columns, which stands on the origin. Its arms grow sideways and then up.</summary>
internal static class Cactus
{
    private readonly record struct Section(Vector3 Position, Vector3 Direction, float Radius);

    public static void AddTo(MeshBuilder mesh, int seed)
    {
        var up = Vector3.UnitY;
        AddColumn(mesh, ribCount: 6, sideAxis: Vector3.UnitX,
            new(default, up, Radius: 0.3f), new(up * 3, up, Radius: 0.33f), new(up * 3.4f, up, Radius: 0));
        var armCount = 2 + seed % 2;
        for (var i = 0; i < armCount; i++)
        {
            var bottomHeight = 1.1f + 0.5f * i;
            AddArm(mesh, angle: seed + i * 2.6f, bottomHeight, topHeight: bottomHeight + 1.3f - 0.3f * i);
        }
    }

    private static void AddArm(MeshBuilder mesh, float angle, float bottomHeight, float topHeight)
    {
        const float distance = 0.8f; // from the trunk
        var (up, outward) = (Vector3.UnitY, new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle)));
        AddColumn(mesh, ribCount: 4, sideAxis: new(outward.Z, 0, -outward.X),
            new(outward * 0.26f + up * bottomHeight, outward, Radius: 0.13f),
            new(outward * 0.66f + up * (bottomHeight + 0.06f), outward + up, Radius: 0.2f),
            new(outward * distance + up * (topHeight - 0.2f), up, Radius: 0.23f),
            new(outward * distance + up * topHeight, up, Radius: 0));
    }

    private static void AddColumn(MeshBuilder mesh, int ribCount, Vector3 sideAxis, params Section[] path)
    {
        const float ribFactor = 1.12f, grooveFactor = 0.86f;
        mesh.UsePaint(0x6F8F4E).AddLoft([.. path.Select(CreateRing)], isEdge: static (_, i) => i % 2 == 0, hasFirstCap: false);

        Vector3[] CreateRing(Section section) => [.. Enumerable.Range(0, 2 * ribCount).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / ribCount);
            var crossAxis = Vector3.Cross(Vector3.Normalize(section.Direction), sideAxis);
            var radiusFactor = i % 2 == 0 ? ribFactor : grooveFactor;
            return section.Position + (sideAxis * cos + crossAxis * sin) * section.Radius * radiusFactor;
        })];
    }
}
