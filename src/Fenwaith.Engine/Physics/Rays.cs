namespace Fenwaith.Engine;

public readonly record struct Hit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);

/// <summary>Two solid colliders that touch. The normal points from the other one to mine.</summary>
public readonly record struct Contact(Collider Mine, Collider Other, Vector3 Point, Vector3 Normal, bool IsFirst);

/// <summary>Asks the scene what stands where. Volumes are seen too, a shape around the start is not, nor the ground from below.</summary>
public static class Rays
{
    /// <summary>The nearest hit.</summary>
    /// <param name="ignored">Its colliders let the ray pass.</param>
    public static bool First(Vector3 from, Vector3 direction, float length, int mask, out Hit hit, Body? ignored = null) =>
        Simulation.Now.First(from, direction, length, mask, ignored, out hit);

    /// <summary>Every hit by rising distance; valid until the next call.</summary>
    public static ReadOnlySpan<Hit> All(Vector3 from, Vector3 direction, float length, int mask) =>
        Simulation.Now.All(from, direction, length, mask);

    /// <summary>The first hit of a moving ball.</summary>
    public static bool Sphere(Vector3 from, float radius, Vector3 direction, float length, int mask, out Hit hit) =>
        Simulation.Now.Sphere(from, radius, direction, length, mask, out hit);

    /// <summary>Adds every collider within the radius to the list.</summary>
    public static void Around(Vector3 centre, float radius, int mask, List<Collider> into) =>
        Simulation.Now.Around(centre, radius, mask, into);
}
