using System.Runtime.CompilerServices;

namespace Fenwaith.Engine;

/// <summary>Darkens vertices where surfaces meet, which gives soft shadows (baked ambient occlusion).</summary>
/// <remarks>Rays start from each vertex. The more of them hit something, the darker it is.</remarks>
public static class AmbientOcclusion
{
    /// <summary>Rays per vertex: a multiple of the processor's vector width, which is 4 or 8 numbers.</summary>
    private const int RayCount = 40;

    /// <summary>Makes shadows darker than they would be in reality, for a clearer picture.</summary>
    private const float ShadowFactor = 1.15f;

    /// <summary>Fraction of the ambient light that reaches even the darkest corner.</summary>
    private const float MinLight = 0.12f;

    /// <summary>Metres between a surface and the start of its rays, so that they don't hit that surface.</summary>
    private const float RayOffset = 0.02f;

    /// <summary>Only rays that point down at least this steeply are tested against the ground.</summary>
    private const float MaxGroundRayY = -0.01f;

    /// <summary>Ray directions in the hemisphere around z. Most are near z, as light from there counts most.</summary>
    private static readonly Vector3[] _directions = CreateDirections();

    /// <summary>Sets the ambient light of all vertices.</summary>
    /// <param name="triangles">Three vertices for each triangle.</param>
    /// <param name="maxDistance">Distance in metres beyond which surfaces no longer darken each other.</param>
    /// <param name="hasGround">Whether the ground at y = 0 darkens the model too.</param>
    /// <param name="strength">Factor for the darkness of all shadows.</param>
    public static void Bake(List<Vertex> triangles, float maxDistance, bool hasGround, float strength = 1)
    {
        var vertices = CollectionsMarshal.AsSpan(triangles);

        // Vertices at the same place with similar normals share their light, so that no seams are visible.
        List<Vertex> uniqueVertices = [];
        var uniqueIndices = UniqueVertices.Find(vertices, GetKey, uniqueVertices);

        var tree = new TriangleTree(vertices);
        var ambientLight = new byte[uniqueVertices.Count];
        Workers.RunParallel(ambientLight.Length, i =>
        {
            var shadow = strength * ShadowFactor * GetBlockedFraction(tree, uniqueVertices[i], maxDistance, hasGround);
            ambientLight[i] = (byte)(255 * Math.Clamp(1 - shadow, MinLight, 1));
        });
        for (var i = 0; i < vertices.Length; i++) vertices[i].AmbientLight = ambientLight[uniqueIndices[i]];
    }

    /// <summary>Rounds a vertex to 2 cm and about 5 degrees, so that similar ones have the same key.</summary>
    private static VertexKey GetKey(Vertex vertex)
    {
        const int stepsPerMetre = 50, normalStep = 12; // the components of a normal range from -127 to 127
        return new(
            Round(vertex.Position.X), Round(vertex.Position.Y), Round(vertex.Position.Z),
            vertex.NormalX / normalStep, vertex.NormalY / normalStep, vertex.NormalZ / normalStep);

        static int Round(float length) => (int)MathF.Round(length * stepsPerMetre);
    }

    /// <summary>Returns the blocked fraction of the ambient light, 0 to 1. Near surfaces block more of it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)] // fully optimised from the first call
    private static float GetBlockedFraction(TriangleTree tree, in Vertex vertex, float maxDistance, bool hasGround)
    {
        var normal = Vector3.Normalize(vertex.Normal);
        var (tangent, bitangent) = RoundSolids.GetPerpendiculars(normal);
        var origin = vertex.Position + normal * RayOffset;

        Span<float> x = stackalloc float[RayCount], y = stackalloc float[RayCount], z = stackalloc float[RayCount];
        Span<float> maxDistances = stackalloc float[RayCount];
        for (var i = 0; i < RayCount; i++)
        {
            // The same direction, but relative to the normal instead of z.
            var direction = tangent * _directions[i].X + bitangent * _directions[i].Y + normal * _directions[i].Z;
            (x[i], y[i], z[i]) = (direction.X, direction.Y, direction.Z);
            // A ray that points down ends at the ground, as if it had hit a triangle there.
            maxDistances[i] = maxDistance;
            var pointsAtGround = hasGround && direction.Y < MaxGroundRayY;
            if (pointsAtGround) maxDistances[i] = MathF.Min(maxDistance, MathF.Max(origin.Y, 0) / -direction.Y);
        }

        var blockedSum = 0f;
        for (var i = 0; i < RayCount; i += Vector<float>.Count)
        {
            // A hit right at the vertex counts as 1, and one at the maximum distance, or none at all, as 0.
            var distances = tree.FindDistances(origin, new(x[i..]), new(y[i..]), new(z[i..]), new(maxDistances[i..]));
            blockedSum += Vector.Sum(Vector<float>.One - distances / maxDistance);
        }
        return blockedSum / RayCount;
    }

    private static Vector3[] CreateDirections()
    {
        const float nearFraction = 0.2f; // of all rays: those that are nearest to z
        var rays = Enumerable.Range(0, RayCount).Select(static i =>
        {
            // Points that are spread evenly over a disc in a spiral, and lifted onto the hemisphere.
            var angle = i * Rotations.GoldenAngle % MathF.Tau;
            var fraction = (i + 0.5f) / RayCount; // of the disc's area inside the point
            var radius = MathF.Sqrt(fraction);
            var direction = new Vector3(radius * MathF.Cos(angle), radius * MathF.Sin(angle), MathF.Sqrt(1 - fraction));
            return (IsNearZ: fraction < nearFraction, Angle: angle, Direction: direction);
        });
        // Rays that are tested together should be similar, because that is faster:
        // first those near z, then all others around it.
        var sortedRays = rays.OrderByDescending(static ray => ray.IsNearZ).ThenBy(static ray => ray.Angle);
        return [.. sortedRays.Select(static ray => ray.Direction)];
    }

    private readonly record struct VertexKey(int X, int Y, int Z, int NormalX, int NormalY, int NormalZ);
}
