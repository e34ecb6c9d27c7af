using Jitter2.Collision;
using Jitter2.DataStructures;

namespace Fenwaith.Engine;

/// <summary>Ray casts and overlap tests against the terrain and all colliders.</summary>
/// <remarks>The physics library finds the colliders, and asks the filter of the current query about each of them.</remarks>
internal sealed class WorldQueries
{
    /// <summary>Rays below this length in metres first check whether any collider is near, because that is faster.</summary>
    private const float ShortRayLength = 3;

    /// <summary>Margin in metres around a short ray, so that rounding errors don't hide a collider at its very end.</summary>
    private const float RayMargin = 0.1f;

    private readonly DynamicTree _tree;
    private readonly PhysicsChanges _changes;
    private readonly RayHits _hits = new();

    private Filter _filter; // that of the current query

    // The same filter as callbacks for the physics library. They are created only once, to avoid garbage.
    private readonly DynamicTree.RayCastFilterPre _rayFilter;
    private readonly DynamicTree.SweepCastFilterPre _sweepFilter;

    public WorldQueries(World world, PhysicsChanges changes)
    {
        (_tree, _changes) = (world.DynamicTree, changes);
        _rayFilter = proxy => _filter.Includes((Solid)proxy);
        _sweepFilter = proxy => _filter.Includes((Solid)proxy);
    }

    /// <summary>Whether the current ray tests drawn meshes. Each <see cref="Solid"/> asks for this when the library tests it.</summary>
    public bool HitsDrawnMeshes => (_filter.LayerMask & Layers.DrawnMeshesFlag) != 0;

    public bool Raycast(Vector3 origin, Vector3 direction, float length, int mask, Body? ignoredBody, out Hit hit)
    {
        _changes.Apply();
        hit = default;
        if (IsZero(direction)) return false;
        return RaycastNearest(origin, Vector3.Normalize(direction), length, new(mask, ignoredBody), out hit);
    }

    private static bool IsZero(Vector3 direction) => direction.LengthSquared() < 1e-12f;

    /// <summary>Finds what a wheel can stand on. The caller has to make sure that all changes have been applied.</summary>
    /// <param name="direction">Normalised.</param>
    public bool RaycastWheel(Vector3 origin, Vector3 direction, float length, Body ownBody, out Hit hit) =>
        RaycastNearest(origin, direction, length, new(Layers.WheelMask, ownBody, IgnoresVolumes: true), out hit);

    private bool RaycastNearest(Vector3 origin, Vector3 direction, float length, in Filter filter, out Hit hit)
    {
        var hitsTerrain = RaycastTerrain(origin, direction, length, filter.LayerMask, out hit);
        if (hitsTerrain) length = hit.Distance; // colliders behind the ground don't count
        _filter = filter;
        if (length < ShortRayLength && !IsColliderNear(origin, origin + direction * length)) return hitsTerrain;
        var hitsCollider =
            _tree.RayCast(origin, direction, length, _rayFilter, post: null, out var proxy, out var normal, out var distance);
        if (!hitsCollider) return hitsTerrain;
        hit = new(((Solid)proxy!).Collider, origin + direction * distance, normal, distance);
        return true;
    }

    private static bool RaycastTerrain(Vector3 origin, Vector3 direction, float length, int mask, out Hit hit)
    {
        hit = default;
        if (Terrain.Active is not { Field: { } field } terrain || !Layers.Contains(mask, terrain.Node.Layer)) return false;
        if (field.Raycast(origin, direction, length) is not { } distance) return false;
        var point = origin + direction * distance;
        hit = new(terrain, point, field.NormalAt(point.X, point.Z), distance);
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

    private struct ColliderFinder(Filter filter) : ISink<IDynamicTreeProxy>
    {
        public bool HasMatch { get; private set; }

        public void Add(in IDynamicTreeProxy proxy) => HasMatch = HasMatch || filter.Includes((Solid)proxy);
    }

    /// <returns>The first hit of each collider, nearest first. Only valid until the next call.</returns>
    public ReadOnlySpan<Hit> RaycastAll(Vector3 origin, Vector3 direction, float length, int mask)
    {
        _changes.Apply();
        if (IsZero(direction)) return [];
        direction = Vector3.Normalize(direction);
        _hits.Begin(origin, direction);
        if (RaycastTerrain(origin, direction, length, mask, out var terrainHit)) _hits.Add(terrainHit);
        _filter = new(mask);
        _tree.RayCast(origin, direction, length, _rayFilter, _hits.Collector, out _, out _, out _);
        return _hits.GetNearestPerCollider();
    }

    /// <summary>Finds the first hit of a moving sphere. Only its lowest point is tested against the ground.</summary>
    public bool SphereCast(Vector3 origin, float radius, Vector3 direction, float length, int mask, out Hit hit)
    {
        _changes.Apply();
        hit = default;
        if (IsZero(direction)) return false;
        direction = Vector3.Normalize(direction);
        var hitsTerrain = RaycastTerrain(origin - Vector3.UnitY * radius, direction, length, mask, out hit);
        if (hitsTerrain) length = hit.Distance;
        _filter = new(mask);
        var hitsCollider = _tree.SweepCastSphere(
            radius, origin, direction, length, _sweepFilter, null,
            out var proxy, out _, out var point, out var normal, out var distance);
        if (!hitsCollider) return hitsTerrain;
        hit = new(((Solid)proxy!).Collider, point, -(Vector3)normal, distance); // the library's normal points away from the sphere
        return true;
    }

    public void OverlapSphere(Vector3 centre, float radius, int mask, List<Collider> results)
    {
        _changes.Apply();
        _filter = new(mask);
        SphereOverlaps overlaps = new(_filter, centre, radius, results);
        _tree.Query(ref overlaps, new JBoundingBox(centre - new Vector3(radius), centre + new Vector3(radius)));
    }

    private readonly struct SphereOverlaps(Filter filter, Vector3 centre, float radius, List<Collider> results)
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

    /// <summary>Selects the colliders that a query finds. Trigger volumes are colliders, too.</summary>
    private readonly record struct Filter(int LayerMask, Body? IgnoredBody = null, bool IgnoresVolumes = false)
    {
        public bool Includes(Solid solid)
        {
            if (!Layers.Contains(LayerMask, solid.Layer)) return false;
            if (IgnoresVolumes && solid.Collider.IsVolume) return false;
            return IgnoredBody == null || solid.Collider.Owner != IgnoredBody;
        }
    }
}
