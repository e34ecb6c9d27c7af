namespace Fenwaith.Platform;

/// <summary>A point of an outline that can be moved outwards, to draw lines and soft edges beside it.</summary>
/// <param name="Outwards">How to move the point when the outline moves outwards by one pixel. Longer than a pixel at corners,
/// where two edges meet (a mitre joint).</param>
internal readonly record struct OutlinePoint(Vector2 Position, Vector2 Outwards)
{
    /// <param name="orientation">1 or -1: the sign with which the normals of the outline's edges point outwards.</param>
    public static OutlinePoint CreateCorner(Vector2 position, Vector2 previousEdge, Vector2 nextEdge, int orientation)
    {
        var previousNormal = GetNormal(previousEdge) * orientation;
        var nextNormal = GetNormal(nextEdge) * orientation;
        return new(position, GetMitre(previousNormal, nextNormal));
    }

    private static Vector2 GetNormal(Vector2 direction) =>
        direction == default ? Vector2.UnitY : Vector2.Normalize(new(direction.Y, -direction.X));

    /// <summary>Returns how far a corner moves if both of its edges move outwards by one pixel.</summary>
    private static Vector2 GetMitre(Vector2 previousNormal, Vector2 nextNormal)
    {
        const float minCosine = 0.35f; // keeps very sharp corners from extending too far
        var sum = previousNormal + nextNormal;
        var direction = sum.LengthSquared() < 1e-4f ? previousNormal : Vector2.Normalize(sum);
        return direction / MathF.Max(Vector2.Dot(direction, previousNormal), minCosine);
    }
}
