using System.Runtime.InteropServices;
using Jitter2.Collision;
using Jitter2.DataStructures;
using Jitter2.LinearMath;

namespace Fenwaith.Engine;

internal sealed partial class Simulation
{
    /// <summary>
    /// Length in metres below which a ray first checks whether any collider is near, because bounding boxes are faster to test.
    /// </summary>
    private const float ShortRayLength = 3;

    /// <summary>Margin in metres around a short ray, so that rounding errors don't hide a collider at its very end.</summary>
    private const float RayMargin = 0.1f;

    private static readonly Comparison<Hit> _nearestFirst = static (a, b) => a.Distance.CompareTo(b.Distance);

    private readonly DynamicTree.RayCastFilterPre _rayFilter;
    private readonly DynamicTree.RayCastFilterPost _collectHit;
    private readonly DynamicTree.SweepCastFilterPre _sweepFilter;
    private readonly List<Hit> _hits = [];
    private readonly List<Body> _bodiesToWake = [];
    private int _layerMask;
    private bool _includesVolumes;
    private Body? _ignoredBody;
    private Vector3 _origin, _direction;

    /// <summary>A number that is different in each frame and physics step. Wheels use it to search for ground only once in each.</summary>
    public long SearchStamp => Clock.IsInPhysicsStep ? Clock.StepNumber : -Clock.FrameNumber - 2;

    private bool PassesFilter(IDynamicTreeProxy proxy)
    {
        var solid = (Solid)proxy;
        if ((_layerMask >> solid.Layer & 1) == 0) return false;
        if (!_includesVolumes && solid.Collider.IsVolume) return false;
        return _ignoredBody == null || solid.Collider.Owner != _ignoredBody;
    }

    private bool CollectHit(DynamicTree.RayCastResult result)
    {
        _hits.Add(new(((Solid)result.Entity!).Collider, _origin + _direction * result.Lambda, result.Normal, result.Lambda));
        return false; // reject the hit, so that the search continues with the colliders behind it
    }

    /// <summary>Whether the current ray tests the meshes that are drawn, see <see cref="Layers.DrawnMeshesFlag"/>.</summary>
    public bool HitsDrawnMeshes => (_layerMask & Layers.DrawnMeshesFlag) != 0;

    private void SetFilter(int mask, bool includesVolumes, Body? ignoredBody) =>
        (_layerMask, _includesVolumes, _ignoredBody) = (mask, includesVolumes, ignoredBody);

    private static Terrain? GetTerrain(int mask)
    {
        if (Terrain.Active is not { Field: not null } terrain) return null;
        return (mask >> terrain.Node.Layer & 1) != 0 ? terrain : null;
    }

    public bool Raycast(Vector3 origin, Vector3 direction, float length, int mask, Body? ignoredBody, out Hit hit)
    {
        ApplyChanges();
        hit = default;
        if (direction.LengthSquared() < 1e-12f) return false;
        return RaycastNearest(origin, Vector3.Normalize(direction), length, mask, includesVolumes: true, ignoredBody, out hit);
    }

    /// <summary>Finds the surface below a wheel: the ground or any static or loose object, but not a vehicle.</summary>
    public bool RaycastWheel(Vector3 origin, Vector3 direction, float length, Body ownBody, out Hit hit) =>
        RaycastNearest(origin, direction, length, Layers.WheelMask, includesVolumes: false, ownBody, out hit);

    private bool RaycastNearest(
        Vector3 origin, Vector3 direction, float length, int mask, bool includesVolumes, Body? ignoredBody, out Hit hit)
    {
        hit = default;
        var hasHit = false;
        // Test the terrain first. If the ray hits it, only colliders in front of it have to be tested.
        if (GetTerrain(mask) is { } terrain
            && terrain.Field!.Raycast(origin, direction, length, out var groundDistance, out var groundNormal))
        {
            hit = new(terrain, origin + direction * groundDistance, groundNormal, groundDistance);
            (length, hasHit) = (groundDistance, true);
        }
        SetFilter(mask, includesVolumes, ignoredBody);
        if (length < ShortRayLength && !IsColliderNear(origin, origin + direction * length)) return hasHit;
        if (_world.DynamicTree.RayCast(origin, direction, length, _rayFilter, null, out var proxy, out var normal, out var distance))
        {
            hit = new(((Solid)proxy!).Collider, origin + direction * distance, normal, distance);
            hasHit = true;
        }
        return hasHit;
    }

    /// <summary>Whether a matching collider may be on the line between two points.</summary>
    private bool IsColliderNear(Vector3 from, Vector3 to)
    {
        MatchFinder finder = new(this);
        var box = new JBoundingBox(Vector3.Min(from, to) - new Vector3(RayMargin), Vector3.Max(from, to) + new Vector3(RayMargin));
        _world.DynamicTree.Query(ref finder, box);
        return finder.HasMatch;
    }

    private struct MatchFinder(Simulation simulation) : ISink<IDynamicTreeProxy>
    {
        public bool HasMatch { get; private set; }
        public void Add(in IDynamicTreeProxy proxy) => HasMatch |= simulation.PassesFilter(proxy);
    }

    public ReadOnlySpan<Hit> RaycastAll(Vector3 origin, Vector3 direction, float length, int mask)
    {
        ApplyChanges();
        _hits.Clear();
        if (direction.LengthSquared() < 1e-12f) return [];
        (_origin, _direction) = (origin, Vector3.Normalize(direction));
        if (GetTerrain(mask) is { } terrain
            && terrain.Field!.Raycast(origin, _direction, length, out var groundDistance, out var groundNormal))
            _hits.Add(new(terrain, origin + _direction * groundDistance, groundNormal, groundDistance));
        SetFilter(mask, includesVolumes: true, ignoredBody: null);
        _world.DynamicTree.RayCast(origin, _direction, length, _rayFilter, _collectHit, out _, out _, out _);
        _hits.Sort(_nearestFirst);
        KeepNearestPerCollider();
        return CollectionsMarshal.AsSpan(_hits);
    }

    /// <summary>Keeps only the nearest hit of each collider, because a ray can hit a mesh several times.</summary>
    private void KeepNearestPerCollider()
    {
        for (var i = 1; i < _hits.Count; i++)
            for (var j = 0; j < i; j++)
                if (_hits[j].Collider == _hits[i].Collider)
                {
                    _hits.RemoveAt(i--);
                    break;
                }
    }

    /// <summary>
    /// Finds the first hit of a moving sphere. Only its lowest point is tested against the ground, which is accurate enough for small
    /// spheres.
    /// </summary>
    public bool SphereCast(Vector3 origin, float radius, Vector3 direction, float length, int mask, out Hit hit)
    {
        ApplyChanges();
        hit = default;
        if (direction.LengthSquared() < 1e-12f) return false;
        direction = Vector3.Normalize(direction);
        var hasHit = false;
        var lowestPoint = origin - Vector3.UnitY * radius;
        if (GetTerrain(mask) is { } terrain
            && terrain.Field!.Raycast(lowestPoint, direction, length, out var groundDistance, out var groundNormal))
        {
            hit = new(terrain, lowestPoint + direction * groundDistance, groundNormal, groundDistance);
            (length, hasHit) = (groundDistance, true);
        }
        SetFilter(mask, includesVolumes: true, ignoredBody: null);
        var hasHitCollider = _world.DynamicTree.SweepCastSphere(
            radius, origin, direction, length, _sweepFilter, null,
            out var proxy, out _, out var point, out var normal, out var distance);
        if (hasHitCollider)
        {
            hit = new(((Solid)proxy!).Collider, point, -(Vector3)normal, distance);
            hasHit = true;
        }
        return hasHit;
    }

    public void OverlapSphere(Vector3 centre, float radius, int mask, List<Collider> results)
    {
        ApplyChanges();
        SetFilter(mask, includesVolumes: true, ignoredBody: null);
        ColliderCollector collector = new(this, results, centre, radius);
        _world.DynamicTree.Query(ref collector, new JBoundingBox(centre - new Vector3(radius), centre + new Vector3(radius)));
    }

    private readonly struct ColliderCollector(Simulation simulation, List<Collider> results, Vector3 centre, float radius)
        : ISink<IDynamicTreeProxy>
    {
        public void Add(in IDynamicTreeProxy proxy)
        {
            var solid = (Solid)proxy;
            ref var data = ref solid.RigidBody.Data;
            if (!simulation.PassesFilter(proxy) || results.Contains(solid.Collider)) return;
            var sphere = SupportPrimitives.CreateSphere(radius);
            if (NarrowPhase.Overlap(sphere, solid, JQuaternion.Identity, data.Orientation, centre, data.Position))
                results.Add(solid.Collider);
        }
    }

    /// <summary>Wakes the bodies around a removed collider, because those that were resting on it have to fall.</summary>
    private void WakeBodiesAround((Vector3 Min, Vector3 Max) box)
    {
        BodyCollector collector = new(_bodiesToWake);
        _world.DynamicTree.Query(ref collector, new JBoundingBox(box.Min - new Vector3(0.1f), box.Max + new Vector3(0.1f)));
        foreach (var body in _bodiesToWake) body.RigidBody.SetActivationState(true);
        _bodiesToWake.Clear();
    }

    private readonly struct BodyCollector(List<Body> results) : ISink<IDynamicTreeProxy>
    {
        public void Add(in IDynamicTreeProxy proxy)
        {
            if (((Solid)proxy).Collider.Owner is { IsKinematic: false } body) results.Add(body);
        }
    }
}
