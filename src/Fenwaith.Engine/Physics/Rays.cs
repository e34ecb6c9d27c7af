namespace Fenwaith.Engine;

public readonly record struct Hit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);

/// <summary>A contact between two solid colliders. The normal points from OtherCollider to OwnCollider.</summary>
public readonly record struct Contact(
    Collider OwnCollider, Collider OtherCollider, Vector3 Point, Vector3 Normal, bool IsFirst);

/// <summary>Ray casts and overlap queries. They find trigger volumes, too.</summary>
/// <remarks>They find neither shapes that the ray starts in nor ground from below.</remarks>
public static class Rays
{
    /// <param name="ignoredBody">A body whose colliders are ignored.</param>
    public static bool Raycast(
        Vector3 origin, Vector3 direction, float length, int mask, out Hit hit, Body? ignoredBody = null) =>
        Simulation.Current.Queries.Raycast(origin, direction, length, mask, ignoredBody, out hit);

    /// <summary>Returns the first hit on each collider along a ray, nearest first.</summary>
    /// <remarks>The result is only valid until the next call.</remarks>
    public static ReadOnlySpan<Hit> RaycastAll(Vector3 origin, Vector3 direction, float length, int mask) =>
        Simulation.Current.Queries.RaycastAll(origin, direction, length, mask);

    public static bool SphereCast(
        Vector3 origin, float radius, Vector3 direction, float length, int mask, out Hit hit) =>
        Simulation.Current.Queries.SphereCast(origin, radius, direction, length, mask, out hit);

    public static void OverlapSphere(Vector3 centre, float radius, int mask, List<Collider> results) =>
        Simulation.Current.Queries.OverlapSphere(centre, radius, mask, results);
}
