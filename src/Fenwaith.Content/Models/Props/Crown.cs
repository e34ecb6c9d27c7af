namespace Fenwaith.Content;

/// <summary>The foliage of a tree: a flat, uneven cushion with lobes and an underside.</summary>
/// <param name="LitColor">Colour of the leaves at the top, which the sun reaches.</param>
internal sealed record Crown(Vector3 Base, float Radius, float Height, int Seed, Color LeafColor, Color LitColor)
{
    public void AddTo(MeshBuilder mesh)
    {
        var isDetailed = mesh.IsDetailed;
        Vector3[] bottomRing = isDetailed ? CreateRing(count: 4, relativeHeight: 0, relativeRadius: 0.35f) : [Base];
        var rimRing = isDetailed
            ? CreateRing(count: 10, relativeHeight: 0.4f, relativeRadius: 1, notchFactor: 0.82f)
            : CreateRing(count: 4, relativeHeight: 0.4f, relativeRadius: 1);
        var topRing = CreateRing(count: isDetailed ? 5 : 4, relativeHeight: 1, relativeRadius: 0.55f);
        var firstVertex = mesh.Vertices.Count;
        mesh.JoinRings([bottomRing[0]], bottomRing, GetUndersideColor);
        mesh.JoinRings(bottomRing, rimRing, GetUndersideColor);
        var translucentRadius = (isDetailed ? 1.1f : 1.4f) * Radius;
        mesh.MakeTranslucent(firstVertex, Base, opaqueRadius: 0.3f * Radius, translucentRadius, LitColor);
        mesh.JoinRings(rimRing, topRing, i => LeafColor.Mix(LitColor, 0.4f + 0.5f * Noise.GetValue(i, Seed, 6)));
        mesh.JoinRings(topRing, [topRing[0]], _ => LitColor);
    }

    private Color GetUndersideColor(int i) =>
        LeafColor.Shade(1 + 0.45f * Noise.GetValue(i, Seed, 4)).Mix(LitColor, 0.5f * Noise.GetValue(i, Seed, 5));

    /// <param name="notchFactor">Radius of every second point, relative to that of its neighbours.</param>
    private Vector3[] CreateRing(int count, float relativeHeight, float relativeRadius, float notchFactor = 1)
    {
        return [.. Enumerable.Range(0, count).Select(GetPoint)];

        Vector3 GetPoint(int i)
        {
            var angle = -i * MathF.Tau / count - Seed;
            var radius = Radius * relativeRadius * (0.88f + 0.3f * Noise.GetValue(i, Seed)) * (i % 2 > 0 ? notchFactor : 1);
            var height = Height * (relativeHeight + 0.25f * (Noise.GetValue(i, Seed, 3) - 0.5f));
            return Base + new Vector3(MathF.Sin(angle) * radius, height, MathF.Cos(angle) * radius);
        }
    }
}
