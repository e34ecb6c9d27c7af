using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>Adds the parts of which trees consist: wood and leaves.</summary>
internal static class Foliage
{
    /// <summary>Adds a trunk or a branch. Its sides differ in colour, to be visible in the shade too.</summary>
    public static void AddWood(
        this MeshBuilder mesh, Color barkColor, Vector3 origin, Vector3 axis, int sideCount, params Ring[] rings)
    {
        var firstVertex = mesh.Vertices.Count;
        mesh.UsePaint(barkColor).AddLathe(origin, axis, sideCount, rings);
        mesh.Repaint(firstVertex, vertex => barkColor.Shade(1 + 0.16f * vertex.Normal.Z));
    }

    /// <summary>Makes leaves translucent, more so towards the edge of a plant: they are lit like the ground.</summary>
    /// <param name="opaqueRadius">Leaves up to this distance in metres from the centre are opaque.</param>
    /// <param name="translucentRadius">Leaves beyond this distance in metres from the centre are fully translucent.</param>
    /// <param name="lightColor">Colour of translucent leaves.</param>
    public static void MakeTranslucent(
        this MeshBuilder mesh, int firstVertex, Vector3 centre, float opaqueRadius, float translucentRadius, Color? lightColor = null)
    {
        centre = Vector3.Transform(centre, mesh.Transform);
        if (lightColor is { } color) mesh.Repaint(firstVertex, vertex => vertex.Color.Mix(color, GetTranslucency(vertex)));
        foreach (ref var vertex in CollectionsMarshal.AsSpan(mesh.Vertices)[firstVertex..])
        {
            var translucency = GetTranslucency(vertex);
            vertex.Normal = Vector3.Normalize(vertex.Normal * (1 - 0.5f * translucency) + Vector3.UnitY * translucency);
        }

        float GetTranslucency(in Vertex vertex) =>
            Noise.SmoothStep(opaqueRadius, translucentRadius,
                Vector2.Distance(new(vertex.Position.X, vertex.Position.Z), new(centre.X, centre.Z)));
    }

    /// <summary>Adds triangles between two rings with any numbers of points. A single point makes a tip.</summary>
    public static void JoinRings(this MeshBuilder mesh, Vector3[] lowerRing, Vector3[] upperRing, Func<int, Color> getColor)
    {
        var (lower, upper) = (0, 0); // corners that have been reached on each ring
        while (lower + upper < lowerRing.Length + upperRing.Length)
        {
            mesh.UseFlatPaint(getColor(lower + upper));
            var (lowerPoint, upperPoint) = (lowerRing[lower % lowerRing.Length], upperRing[upper % upperRing.Length]);
            // the next corner is on the ring on which a smaller part of the way has been covered
            var isNextBelow = (lower + 1) * upperRing.Length <= (upper + 1) * lowerRing.Length;
            var next = isNextBelow ? lowerRing[++lower % lowerRing.Length] : upperRing[++upper % upperRing.Length];
            mesh.AddTriangle(lowerPoint, next, upperPoint);
        }
    }
}
