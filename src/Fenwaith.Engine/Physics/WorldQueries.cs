using Jitter2.Collision;
using Jitter2.DataStructures;

namespace Fenwaith.Engine;

/// <summary>Ray casts and overlap tests against the terrain and all colliders.</summary>
/// <remarks>
/// The terrain is tested first. It isn't part of the physics library, which then finds the colliders near the ray, and
/// asks the filter of the current query which of them to test.
/// </remarks>
internal sealed class WorldQueries
{
    /// <summary>Shorter rays, in metres, first check whether any collider is near, because that is faster.</summary>
    private const float ShortRayLength = 3;

    /// <summary>Margin in metres around a short ray, in case rounding errors hide a collider at its end.</summary>
    private const float RayMargin = 0.1f;

    private readonly DynamicTree _tree;
    private readonly PhysicsChanges _changes;
    private readonly RayHits _hits = new();

    private ColliderFilter _filter; // that of the current query

    // The same filter as callbacks for the physics library. They are created only once, to avoid garbage.
    private readonly DynamicTree.RayCastFilterPre _rayFilter;
    private readonly DynamicTree.SweepCastFilterPre _sweepFilter;

    public WorldQueries(World world, PhysicsChanges changes)
    {
        (_tree, _changes) = (world.DynamicTree, changes);
        _rayFilter = proxy => _filter.Includes((Solid)proxy);
        _sweepFilter = proxy => _filter.Includes((Solid)proxy);
    }

    /// <summary>Whether the current ray tests drawn meshes.</summary>
    /// <remarks>Each <see cref="Solid"/> asks for this when the library tests it.</remarks>
    public bool HitsDrawnMeshes => (_filter.LayerMask & Layers.DrawnMeshesFlag) != 0;

    public bool Raycast(Vector3 origin, Vector3 direction, float length, int mask, Body? ignoredBody, out Hit hit)
    {
        hit = default;
        return TryPrepare(ref direction) && RaycastNearest(origin, direction, length, new(mask, ignoredBody), out hit);
    }

    /// <summary>Applies all changes, and normalises the direction. Returns false if it is 0.</summary>
    private bool TryPrepare(ref Vector3 direction)
    {
        _changes.Apply();
        if (direction.LengthSquared() < 1e-12f) return false;
        direction = Vector3.Normalize(direction);
        return true;
    }

    /// <summary>Finds what a wheel can stand on. All changes have to be applied already.</summary>
    /// <param name="direction">Normalised.</param>
    public bool RaycastWheel(Vector3 origin, Vector3 direction, float length, Body ownBody, out Hit hit) =>
        RaycastNearest(origin, direction, length, new(Layers.WheelMask, ownBody, IgnoresVolumes: true), out hit);

    private bool RaycastNearest(Vector3 origin, Vector3 direction, float length, in ColliderFilter filter, out Hit hit)
    {
        var hitsTerrain = Terrain.Raycast(origin, direction, length, filter.LayerMask, out hit);
        if (hitsTerrain) length = hit.Distance; // colliders behind the ground don't count

        _filter = filter;
        if (length < ShortRayLength && !IsColliderNear(origin, origin + direction * length)) return hitsTerrain;
        var hitsCollider = _tree.RayCast(
            origin, direction, length, _rayFilter, post: null, out var proxy, out var normal, out var distance);
        if (!hitsCollider) return hitsTerrain;
        hit = new(((Solid)proxy!).Collider, origin + direction * distance, normal, distance);
        return true;
    }

    /// <summary>Whether a collider that passes the filter may be on the line between two points.</summary>
    private bool IsColliderNear(Vector3 from, Vector3 to)
    {
        ColliderFinder finder = new(_filter);
        var margin = new Vector3(RayMargin);
        _tree.Query(ref finder, new JBoundingBox(Vector3.Min(from, to) - margin, Vector3.Max(from, to) + margin));
        return finder.HasMatch;
    }

    private struct ColliderFinder(ColliderFilter filter) : ISink<IDynamicTreeProxy>
    {
        public bool HasMatch { get; private set; }

        public void Add(in IDynamicTreeProxy proxy) => HasMatch = HasMatch || filter.Includes((Solid)proxy);
    }

    /// <summary>Finds everything along a ray, including colliders behind the ground.</summary>
    /// <returns>The first hit of each collider, nearest first. Only valid until the next call.</returns>
    public ReadOnlySpan<Hit> RaycastAll(Vector3 origin, Vector3 direction, float length, int mask)
    {
        if (!TryPrepare(ref direction)) return [];
        _hits.Begin(origin, direction);
        if (Terrain.Raycast(origin, direction, length, mask, out var terrainHit)) _hits.Add(terrainHit);
        _filter = new(mask);
        _tree.RayCast(origin, direction, length, _rayFilter, _hits.Collector, out _, out _, out _);
        return _hits.GetNearestPerCollider();
    }

    /// <summary>Finds the first hit of a moving sphere. Only its lowest point is tested against the ground.</summary>
    public bool SphereCast(Vector3 origin, float radius, Vector3 direction, float length, int mask, out Hit hit)
    {
        hit = default;
        if (!TryPrepare(ref direction)) return false;
        var hitsTerrain = Terrain.Raycast(origin - Vector3.UnitY * radius, direction, length, mask, out hit);
        if (hitsTerrain) length = hit.Distance;
        _filter = new(mask);
        var hitsCollider = _tree.SweepCastSphere(
            radius, origin, direction, length, _sweepFilter, post: null,
            out var proxy, out _, out var point, out var normal, out var distance);
        if (!hitsCollider) return hitsTerrain;
        // The library's normal points away from the sphere.
        hit = new(((Solid)proxy!).Collider, point, -(Vector3)normal, distance);
        return true;
    }

    public void OverlapSphere(Vector3 centre, float radius, int mask, List<Collider> results)
    {
        _changes.Apply();
        _filter = new(mask);
        SphereOverlaps overlaps = new(_filter, centre, radius, results);
        _tree.Query(ref overlaps, new JBoundingBox(centre - new Vector3(radius), centre + new Vector3(radius)));
    }

    private readonly struct SphereOverlaps(ColliderFilter filter, Vector3 centre, float radius, List<Collider> results)
        : ISink<IDynamicTreeProxy>
    {
        public void Add(in IDynamicTreeProxy proxy)
        {
            var solid = (Solid)proxy;
            ref var data = ref solid.RigidBody.Data;
            if (!filter.Includes(solid) || results.Contains(solid.Collider)) return;
            var sphere = SupportPrimitives.CreateSphere(radius);
            if (NarrowPhase.Overlap(sphere, solid, JQuaternion.Identity, data.Orientation, centre, data.Position))
                results.Add(solid.Collider);
        }
    }
}
