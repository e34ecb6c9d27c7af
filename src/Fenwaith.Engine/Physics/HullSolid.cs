using Jitter2.Collision;

namespace Fenwaith.Engine;

/// <summary>The convex hull of a mesh: the smallest shape without dents that contains all of its points.</summary>
internal sealed class HullSolid : Solid
{
    private readonly JVector[] _points;

    public HullSolid(Collider collider, Mesh mesh, Vector3 scale) : base(collider) =>
        _points = Array.ConvertAll(mesh.ConvexHullPoints, point => (JVector)(point * scale));

    protected override void GetSupportPoint(in JVector direction, out JVector result)
    {
        var maxDistance = float.MinValue;
        result = default;
        foreach (ref readonly var point in _points.AsSpan())
        {
            var distance = JVector.Dot(point, direction);
            if (distance > maxDistance) (maxDistance, result) = (distance, point);
        }
    }

    public override void CalculateBoundingBox(in JQuaternion orientation, in JVector position, out JBoundingBox box) =>
        box = GetBoundingBox(_points, orientation, position);

    protected override bool RaycastShape(in JVector origin, in JVector direction, out JVector normal, out float distanceFactor)
    {
        HullSupport support = new(this);
        return NarrowPhase.RayCast(support, origin, direction, out distanceFactor, out normal) && distanceFactor > 1e-6f;
    }

    /// <summary>The hull in its own space, as the physics library's ray cast expects it.</summary>
    private readonly struct HullSupport(HullSolid hull) : ISupportMappable
    {
        public void SupportMap(in JVector direction, out JVector result) => hull.GetSupportPoint(direction, out result);
        public void GetCenter(out JVector point)
        {
            point = default;
            foreach (ref readonly var corner in hull._points.AsSpan()) point += corner * (1f / hull._points.Length);
        }
    }

    public override int GetProbes(Span<JVector> points)
    {
        var count = Math.Min(_points.Length, MaxProbes);
        for (var i = 0; i < count; i++) points[i] = ToBodySpace(_points[i * _points.Length / count]);
        return count;
    }
}
