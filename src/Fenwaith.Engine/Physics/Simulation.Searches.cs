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
    private const float ShortRay = 3;

    /// <summary>Margin in metres around a short ray, so that rounding errors don't hide a collider at its very end.</summary>
    private const float RayMargin = 0.1f;

    private static readonly Comparison<Hit> _nearestFirst = static (a, b) => a.Distance.CompareTo(b.Distance);

    private readonly DynamicTree.RayCastFilterPre _rayFilter;
    private readonly DynamicTree.RayCastFilterPost _collect;
    private readonly DynamicTree.SweepCastFilterPre _sweepFilter;
    private readonly List<Hit> _hits = [];
    private readonly List<Body> _woken = [];
    private int _mask;
    private bool _includesVolumes;
    private Body? _ignored;
    private Vector3 _origin, _direction;

    /// <summary>A number that changes with every step and frame. Wheels search for ground only once per value.</summary>
    public long SearchStamp => Clock.IsInStep ? Clock.StepNumber : -Clock.FrameNumber - 2;

    private bool PassesFilter(IDynamicTreeProxy proxy)
    {
        var solid = (Solid)proxy;
        if ((_mask >> solid.Layer & 1) == 0) return false;
        if (!_includesVolumes && solid.Collider.IsVolume) return false;
        return _ignored == null || solid.Collider.Owner != _ignored;
    }

    private bool Collect(DynamicTree.RayCastResult result)
    {
        _hits.Add(new(((Solid)result.Entity!).Collider, _origin + _direction * result.Lambda, result.Normal, result.Lambda));
        return false; // rejects the hit, so that the search continues behind it
    }

    /// <summary>Whether the current ray belongs to a shot or a line of sight, see <see cref="Layers.DrawnMeshes"/>.</summary>
    public bool HitsDrawnMeshes => (_mask & Layers.DrawnMeshes) != 0;

    private void SetFilter(int mask, bool seesVolumes, Body? ignored) =>
        (_mask, _includesVolumes, _ignored) = (mask, seesVolumes, ignored);

    private static Terrain? GroundIn(int mask)
    {
        if (Terrain.Active is not { Field: not null } terrain) return null;
        return (mask >> terrain.Node.Layer & 1) != 0 ? terrain : null;
    }

    public bool Raycast(Vector3 from, Vector3 direction, float length, int mask, Body? ignored, out Hit hit)
    {
        ApplyChanges();
        hit = default;
        if (direction.LengthSquared() < 1e-12f) return false;
        return RaycastNearest(from, Vector3.Normalize(direction), length, mask, seesVolumes: true, ignored, out hit);
    }

    /// <summary>Finds the surface below a wheel: the ground or any static or loose object, but not a vehicle.</summary>
    public bool RaycastWheel(Vector3 from, Vector3 direction, float length, Body own, out Hit hit) =>
        RaycastNearest(from, direction, length, Layers.WheelMask, seesVolumes: false, own, out hit);

    private bool RaycastNearest(
        Vector3 from, Vector3 direction, float length, int mask, bool seesVolumes, Body? ignored, out Hit hit)
    {
        hit = default;
        var isFound = false;
        // Test the ground first, because its distance shortens the search for colliders.
        if (GroundIn(mask) is { } terrain
            && terrain.Field!.Raycast(from, direction, length, out var ground, out var up))
        {
            hit = new(terrain, from + direction * ground, up, ground);
            (length, isFound) = (ground, true);
        }
        SetFilter(mask, seesVolumes, ignored);
        if (length < ShortRay && !IsAnythingNear(from, from + direction * length)) return isFound;
        if (_world.DynamicTree.RayCast(from, direction, length, _rayFilter, null, out var proxy, out var normal, out var lambda))
        {
            hit = new(((Solid)proxy!).Collider, from + direction * lambda, normal, lambda);
            isFound = true;
        }
        return isFound;
    }

    /// <summary>Whether a matching collider may be on the line between two points.</summary>
    private bool IsAnythingNear(Vector3 from, Vector3 to)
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

    public ReadOnlySpan<Hit> RaycastAll(Vector3 from, Vector3 direction, float length, int mask)
    {
        ApplyChanges();
        _hits.Clear();
        if (direction.LengthSquared() < 1e-12f) return [];
        (_origin, _direction) = (from, Vector3.Normalize(direction));
        if (GroundIn(mask) is { } terrain
            && terrain.Field!.Raycast(from, _direction, length, out var ground, out var up))
            _hits.Add(new(terrain, from + _direction * ground, up, ground));
        SetFilter(mask, seesVolumes: true, ignored: null);
        _world.DynamicTree.RayCast(from, _direction, length, _rayFilter, _collect, out _, out _, out _);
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
    public bool SphereCast(Vector3 from, float radius, Vector3 direction, float length, int mask, out Hit hit)
    {
        ApplyChanges();
        hit = default;
        if (direction.LengthSquared() < 1e-12f) return false;
        direction = Vector3.Normalize(direction);
        var isFound = false;
        var lowest = from - Vector3.UnitY * radius;
        if (GroundIn(mask) is { } terrain
            && terrain.Field!.Raycast(lowest, direction, length, out var ground, out var up))
        {
            hit = new(terrain, lowest + direction * ground, up, ground);
            (length, isFound) = (ground, true);
        }
        SetFilter(mask, seesVolumes: true, ignored: null);
        var hasMet = _world.DynamicTree.SweepCastSphere(
            radius, from, direction, length, _sweepFilter, null,
            out var proxy, out _, out var point, out var normal, out var lambda);
        if (hasMet)
        {
            hit = new(((Solid)proxy!).Collider, point, -(Vector3)normal, lambda);
            isFound = true;
        }
        return isFound;
    }

    public void OverlapSphere(Vector3 centre, float radius, int mask, List<Collider> into)
    {
        ApplyChanges();
        SetFilter(mask, seesVolumes: true, ignored: null);
        Gatherer gatherer = new(this, into, centre, radius);
        _world.DynamicTree.Query(ref gatherer, new JBoundingBox(centre - new Vector3(radius), centre + new Vector3(radius)));
    }

    private readonly struct Gatherer(Simulation simulation, List<Collider> into, Vector3 centre, float radius)
        : ISink<IDynamicTreeProxy>
    {
        public void Add(in IDynamicTreeProxy proxy)
        {
            var solid = (Solid)proxy;
            ref var data = ref solid.RigidBody.Data;
            if (!simulation.PassesFilter(proxy) || into.Contains(solid.Collider)) return;
            var ball = SupportPrimitives.CreateSphere(radius);
            if (NarrowPhase.Overlap(ball, solid, JQuaternion.Identity, data.Orientation, centre, data.Position))
                into.Add(solid.Collider);
        }
    }

    /// <summary>Wakes the bodies around a removed collider, so that those lying on it fall.</summary>
    private void WakeBodiesAround((Vector3 Low, Vector3 High) box)
    {
        LooseBodies loose = new(_woken);
        _world.DynamicTree.Query(ref loose, new JBoundingBox(box.Low - new Vector3(0.1f), box.High + new Vector3(0.1f)));
        foreach (var body in _woken) body.Rigid.SetActivationState(true);
        _woken.Clear();
    }

    private readonly struct LooseBodies(List<Body> into) : ISink<IDynamicTreeProxy>
    {
        public void Add(in IDynamicTreeProxy proxy)
        {
            if (((Solid)proxy).Collider.Owner is { IsKinematic: false } body) into.Add(body);
        }
    }
}
