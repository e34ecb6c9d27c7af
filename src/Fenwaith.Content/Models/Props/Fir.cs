namespace Fenwaith.Content;

/// <summary>A conifer of three stacked cones with snow on it. It stands on the origin.</summary>
internal sealed class Fir(MeshBuilder mesh, int seed, Color needleColor, Color snowColor)
{
    private readonly int _branchCount = mesh.IsDetailed ? 5 : 4;

    public void AddParts()
    {
        mesh.AddWood(0x5C4A3F, new(0, -0.4f, 0), Vector3.UnitY, sideCount: mesh.IsDetailed ? 5 : 3,
            new Ring(Distance: 0, Radius: 0.32f), new(3, 0));
        for (var i = 0; i < 3; i++) AddCone(i);
    }

    private void AddCone(int i)
    {
        float y = 0.8f + i * 1.35f, radius = 1.6f - i * 0.42f, offset = (Noise.GetValue(i, 0, seed) - 0.5f) * 0.2f;
        var foot = new Vector3(offset, y, -offset);
        var rim = CreateRing(i, foot, mesh.IsDetailed ? 2 * _branchCount : _branchCount, height: -0.1f, radius);
        var upperRing = CreateRing(i, foot, _branchCount, height: 0.75f, radius * 0.6f);
        var firstVertex = mesh.Vertices.Count;
        mesh.JoinRings([foot + Vector3.UnitY * 0.85f], rim, _ => needleColor); // the underside of the branches
        mesh.MakeTranslucent(firstVertex, foot, opaqueRadius: 0, translucentRadius: 2 * radius);
        mesh.JoinRings(rim, upperRing, k => needleColor.Shade(0.9f + i * 0.07f + 0.08f * (k % 2)));
        mesh.JoinRings(upperRing, [foot + Vector3.UnitY * 2.1f], _ => snowColor);
    }

    /// <summary>Returns a ring around a cone. Between two branches, it is higher and closer to the trunk.</summary>
    private Vector3[] CreateRing(int cone, Vector3 foot, int count, float height, float radius)
    {
        return [.. Enumerable.Range(0, count).Select(GetPoint)];

        Vector3 GetPoint(int i)
        {
            var (sin, cos) = MathF.SinCos(-i * MathF.Tau / count - seed - 2 * cone);
            var isNotch = count > _branchCount && i % 2 > 0;
            var (radiusFactor, lift) = isNotch ? (0.8f, 0.16f) : (1, 0.16f * (Noise.GetValue(i, cone, seed) - 0.5f));
            return foot + new Vector3(sin * radius * radiusFactor, height + lift, cos * radius * radiusFactor);
        }
    }
}
