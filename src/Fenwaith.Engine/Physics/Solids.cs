using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Fenwaith.Engine;

internal sealed class BoxSolid(Collider collider, Vector3 size) : Solid(collider)
{
    private readonly JVector _halfSize = Vector3.Max(Vector3.Abs(size), new(0.001f)) * 0.5f;

    protected override void GetSupportPoint(in JVector direction, out JVector result) =>
        result = new(direction.X < 0 ? -_halfSize.X : _halfSize.X, direction.Y < 0 ? -_halfSize.Y : _halfSize.Y,
            direction.Z < 0 ? -_halfSize.Z : _halfSize.Z);

    public override void CalculateBoundingBox(in JQuaternion orientation, in JVector position, out JBoundingBox box)
    {
        var matrix = JMatrix.CreateFromQuaternion(orientation * Rotation);
        var centre = JVector.Transform(Centre, orientation) + position;
        JVector extent = new(
            MathF.Abs(matrix.M11) * _halfSize.X + MathF.Abs(matrix.M12) * _halfSize.Y + MathF.Abs(matrix.M13) * _halfSize.Z,
            MathF.Abs(matrix.M21) * _halfSize.X + MathF.Abs(matrix.M22) * _halfSize.Y + MathF.Abs(matrix.M23) * _halfSize.Z,
            MathF.Abs(matrix.M31) * _halfSize.X + MathF.Abs(matrix.M32) * _halfSize.Y + MathF.Abs(matrix.M33) * _halfSize.Z);
        box = new(centre - extent, centre + extent);
    }

    protected override bool Raycast(in JVector origin, in JVector direction, out JVector normal, out float distanceFactor)
    {
        var (entry, exit, axis) = (float.NegativeInfinity, float.PositiveInfinity, 0);
        (normal, distanceFactor) = (default, 0);
        for (var i = 0; i < 3; i++)
        {
            var (start, distance, halfSize) = (origin[i], direction[i], _halfSize[i]);
            if (MathF.Abs(distance) < 1e-12f)
            {
                if (MathF.Abs(start) > halfSize) return false;
                continue;
            }
            var (nearSide, farSide) = ((-halfSize - start) / distance, (halfSize - start) / distance);
            if (nearSide > farSide) (nearSide, farSide) = (farSide, nearSide);
            if (nearSide > entry) (entry, axis) = (nearSide, i);
            exit = MathF.Min(exit, farSide);
        }
        if (entry < 0 || entry > exit) return false;
        distanceFactor = entry;
        var sign = direction[axis] > 0 ? -1 : 1;
        normal = axis == 0 ? new(sign, 0, 0) : axis == 1 ? new(0, sign, 0) : new(0, 0, sign);
        return true;
    }

    public override int GetCorners(Span<JVector> points, out float radius)
    {
        radius = 0;
        for (var i = 0; i < 8; i++)
        {
            JVector corner = new((i & 1) == 0 ? -_halfSize.X : _halfSize.X, (i & 2) == 0 ? -_halfSize.Y : _halfSize.Y,
                (i & 4) == 0 ? -_halfSize.Z : _halfSize.Z);
            points[i] = JVector.Transform(corner, Rotation) + Centre;
        }
        return 8;
    }
}

/// <summary>A capsule along its y axis, or a sphere if the length is 0.</summary>
internal sealed class CapsuleSolid(Collider collider, float radius, float length) : Solid(collider)
{
    private readonly float _radius = MathF.Max(radius, 0.001f), _halfLength = MathF.Max(length, 0) * 0.5f;

    protected override void GetSupportPoint(in JVector direction, out JVector result)
    {
        result = JVector.NormalizeSafe(direction) * _radius;
        result.Y += direction.Y < 0 ? -_halfLength : _halfLength;
    }

    public override void CalculateBoundingBox(in JQuaternion orientation, in JVector position, out JBoundingBox box)
    {
        var extent = JVector.Abs(JVector.Transform(new JVector(0, _halfLength, 0), orientation * Rotation)) + new JVector(_radius);
        var centre = JVector.Transform(Centre, orientation) + position;
        box = new(centre - extent, centre + extent);
    }

    protected override bool Raycast(in JVector origin, in JVector direction, out JVector normal, out float distanceFactor)
    {
        (normal, distanceFactor) = (default, 0);
        var nearestY = Math.Clamp(origin.Y, -_halfLength, _halfLength);
        if (origin.X * origin.X + (origin.Y - nearestY) * (origin.Y - nearestY) + origin.Z * origin.Z < _radius * _radius) return false;

        // Test the cylindrical side first, then the round ends.
        var a = direction.X * direction.X + direction.Z * direction.Z;
        var b = origin.X * direction.X + origin.Z * direction.Z;
        var c = origin.X * origin.X + origin.Z * origin.Z - _radius * _radius;
        if (_halfLength > 0 && a > 1e-12f && b * b - a * c >= 0)
        {
            var distance = (-b - MathF.Sqrt(b * b - a * c)) / a;
            if (distance >= 0 && MathF.Abs(origin.Y + distance * direction.Y) <= _halfLength)
            {
                distanceFactor = distance;
                normal = new JVector(origin.X + distance * direction.X, 0, origin.Z + distance * direction.Z) * (1 / _radius);
                return true;
            }
        }
        var nearestDistance = float.MaxValue;
        for (var endSign = -1; endSign <= (_halfLength > 0 ? 1 : -1); endSign += 2)
        {
            var start = origin - new JVector(0, endSign * _halfLength, 0);
            var (lengthSquared, dot) = (direction.LengthSquared(), JVector.Dot(start, direction));
            var discriminant = dot * dot - lengthSquared * (start.LengthSquared() - _radius * _radius);
            if (discriminant < 0) continue;
            var distance = (-dot - MathF.Sqrt(discriminant)) / lengthSquared;
            if (distance < 0 || distance >= nearestDistance) continue;
            nearestDistance = distance;
            normal = (start + distance * direction) * (1 / _radius);
        }
        distanceFactor = nearestDistance;
        return nearestDistance < float.MaxValue;
    }

    public override int GetCorners(Span<JVector> points, out float radius)
    {
        radius = _radius;
        points[0] = JVector.Transform(new JVector(0, _halfLength, 0), Rotation) + Centre;
        if (_halfLength == 0) return 1;
        points[1] = JVector.Transform(new JVector(0, -_halfLength, 0), Rotation) + Centre;
        return 2;
    }
}

/// <summary>The convex hull of a mesh.</summary>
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

    public override void CalculateBoundingBox(in JQuaternion orientation, in JVector position, out JBoundingBox box)
    {
        JVector min = new(float.MaxValue), max = new(float.MinValue);
        foreach (ref readonly var point in _points.AsSpan())
        {
            var worldPoint = JVector.Transform(JVector.Transform(point, Rotation) + Centre, orientation) + position;
            (min, max) = (JVector.Min(min, worldPoint), JVector.Max(max, worldPoint));
        }
        box = new(min, max);
    }

    protected override bool Raycast(in JVector origin, in JVector direction, out JVector normal, out float distanceFactor)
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

    public override int GetCorners(Span<JVector> points, out float radius)
    {
        radius = 0;
        var count = Math.Min(_points.Length, MaxCorners);
        for (var i = 0; i < count; i++) points[i] = JVector.Transform(_points[i * _points.Length / count], Rotation) + Centre;
        return count;
    }
}

/// <summary>One triangle of a static mesh. Rays only hit it from the front.</summary>
internal sealed class TriangleSolid(Collider collider, Vector3 a, Vector3 b, Vector3 c) : Solid(collider)
{
    private readonly JVector _a = a, _b = b, _c = c;
    private readonly JVector _normal = JVector.NormalizeSafe(JVector.Cross(c - a, b - a));

    protected override void GetSupportPoint(in JVector direction, out JVector result)
    {
        var (distanceA, distanceB, distanceC) = (JVector.Dot(_a, direction), JVector.Dot(_b, direction), JVector.Dot(_c, direction));
        result = distanceA >= distanceB && distanceA >= distanceC ? _a : distanceB >= distanceC ? _b : _c;
        if (JVector.Dot(_normal, direction) < 0) result -= _normal * 0.1f; // add some thickness, or fast objects would pass through
    }

    public override void CalculateBoundingBox(in JQuaternion orientation, in JVector position, out JBoundingBox box)
    {
        JVector min = new(float.MaxValue), max = new(float.MinValue);
        ReadOnlySpan<JVector> points = [_a, _b, _c, _a - _normal * 0.1f, _b - _normal * 0.1f, _c - _normal * 0.1f];
        foreach (ref readonly var point in points)
        {
            var worldPoint = JVector.Transform(JVector.Transform(point, Rotation) + Centre, orientation) + position;
            (min, max) = (JVector.Min(min, worldPoint), JVector.Max(max, worldPoint));
        }
        box = new(min, max);
    }

    protected override bool Raycast(in JVector origin, in JVector direction, out JVector normal, out float distanceFactor)
    {
        (normal, distanceFactor) = (_normal, 0);
        var approachSpeed = JVector.Dot(direction, _normal);
        if (approachSpeed >= -1e-9f) return false;
        distanceFactor = JVector.Dot(_a - origin, _normal) / approachSpeed;
        if (distanceFactor < 0) return false;
        var hitPoint = origin + direction * distanceFactor;
        return IsInsideEdge(_a, _b, hitPoint) && IsInsideEdge(_b, _c, hitPoint) && IsInsideEdge(_c, _a, hitPoint);
    }

    private bool IsInsideEdge(in JVector start, in JVector end, in JVector point) =>
        JVector.Dot(JVector.Cross(end - start, point - start), _normal) <= 1e-6f;

    public override int GetCorners(Span<JVector> points, out float radius)
    {
        radius = 0;
        return 0;
    }
}
