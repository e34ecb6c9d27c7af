using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Fenwaith.Engine;

internal sealed class BoxSolid(Collider collider, Vector3 size) : Solid(collider)
{
    private readonly JVector _half = Vector3.Max(Vector3.Abs(size), new(0.001f)) * 0.5f;

    protected override void Support(in JVector direction, out JVector result) =>
        result = new(direction.X < 0 ? -_half.X : _half.X, direction.Y < 0 ? -_half.Y : _half.Y,
            direction.Z < 0 ? -_half.Z : _half.Z);

    public override void CalculateBoundingBox(in JQuaternion orientation, in JVector position, out JBoundingBox box)
    {
        var turn = JMatrix.CreateFromQuaternion(orientation * Rotation);
        var centre = JVector.Transform(Centre, orientation) + position;
        JVector reach = new(
            MathF.Abs(turn.M11) * _half.X + MathF.Abs(turn.M12) * _half.Y + MathF.Abs(turn.M13) * _half.Z,
            MathF.Abs(turn.M21) * _half.X + MathF.Abs(turn.M22) * _half.Y + MathF.Abs(turn.M23) * _half.Z,
            MathF.Abs(turn.M31) * _half.X + MathF.Abs(turn.M32) * _half.Y + MathF.Abs(turn.M33) * _half.Z);
        box = new(centre - reach, centre + reach);
    }

    protected override bool Raycast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        var (enter, leave, axis) = (float.NegativeInfinity, float.PositiveInfinity, 0);
        (normal, lambda) = (default, 0);
        for (var i = 0; i < 3; i++)
        {
            var (from, along, half) = (origin[i], direction[i], _half[i]);
            if (MathF.Abs(along) < 1e-12f)
            {
                if (MathF.Abs(from) > half) return false;
                continue;
            }
            var (near, far) = ((-half - from) / along, (half - from) / along);
            if (near > far) (near, far) = (far, near);
            if (near > enter) (enter, axis) = (near, i);
            leave = MathF.Min(leave, far);
        }
        if (enter < 0 || enter > leave) return false;
        lambda = enter;
        var side = direction[axis] > 0 ? -1 : 1;
        normal = axis == 0 ? new(side, 0, 0) : axis == 1 ? new(0, side, 0) : new(0, 0, side);
        return true;
    }

    public override int GetCorners(Span<JVector> points, out float radius)
    {
        radius = 0;
        for (var i = 0; i < 8; i++)
        {
            JVector corner = new((i & 1) == 0 ? -_half.X : _half.X, (i & 2) == 0 ? -_half.Y : _half.Y,
                (i & 4) == 0 ? -_half.Z : _half.Z);
            points[i] = JVector.Transform(corner, Rotation) + Centre;
        }
        return 8;
    }
}

/// <summary>A capsule along its y axis, or a sphere if the length is 0.</summary>
internal sealed class CapsuleSolid(Collider collider, float radius, float length) : Solid(collider)
{
    private readonly float _radius = MathF.Max(radius, 0.001f), _half = MathF.Max(length, 0) * 0.5f;

    protected override void Support(in JVector direction, out JVector result)
    {
        result = JVector.NormalizeSafe(direction) * _radius;
        result.Y += direction.Y < 0 ? -_half : _half;
    }

    public override void CalculateBoundingBox(in JQuaternion orientation, in JVector position, out JBoundingBox box)
    {
        var reach = JVector.Abs(JVector.Transform(new JVector(0, _half, 0), orientation * Rotation)) + new JVector(_radius);
        var centre = JVector.Transform(Centre, orientation) + position;
        box = new(centre - reach, centre + reach);
    }

    protected override bool Raycast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        (normal, lambda) = (default, 0);
        var nearest = Math.Clamp(origin.Y, -_half, _half);
        if (origin.X * origin.X + (origin.Y - nearest) * (origin.Y - nearest) + origin.Z * origin.Z < _radius * _radius) return false;

        // Test the cylindrical side first, then the round ends.
        var a = direction.X * direction.X + direction.Z * direction.Z;
        var b = origin.X * direction.X + origin.Z * direction.Z;
        var c = origin.X * origin.X + origin.Z * origin.Z - _radius * _radius;
        if (_half > 0 && a > 1e-12f && b * b - a * c >= 0)
        {
            var along = (-b - MathF.Sqrt(b * b - a * c)) / a;
            if (along >= 0 && MathF.Abs(origin.Y + along * direction.Y) <= _half)
            {
                lambda = along;
                normal = new JVector(origin.X + along * direction.X, 0, origin.Z + along * direction.Z) * (1 / _radius);
                return true;
            }
        }
        var best = float.MaxValue;
        for (var end = -1; end <= (_half > 0 ? 1 : -1); end += 2)
        {
            var from = origin - new JVector(0, end * _half, 0);
            var (square, dot) = (direction.LengthSquared(), JVector.Dot(from, direction));
            var inside = dot * dot - square * (from.LengthSquared() - _radius * _radius);
            if (inside < 0) continue;
            var along = (-dot - MathF.Sqrt(inside)) / square;
            if (along < 0 || along >= best) continue;
            best = along;
            normal = (from + along * direction) * (1 / _radius);
        }
        lambda = best;
        return best < float.MaxValue;
    }

    public override int GetCorners(Span<JVector> points, out float radius)
    {
        radius = _radius;
        points[0] = JVector.Transform(new JVector(0, _half, 0), Rotation) + Centre;
        if (_half == 0) return 1;
        points[1] = JVector.Transform(new JVector(0, -_half, 0), Rotation) + Centre;
        return 2;
    }
}

/// <summary>The convex hull of a mesh.</summary>
internal sealed class HullSolid : Solid
{
    private readonly JVector[] _points;

    public HullSolid(Collider collider, Mesh mesh, Vector3 scale) : base(collider) =>
        _points = Array.ConvertAll(mesh.ConvexHullPoints, point => (JVector)(point * scale));

    protected override void Support(in JVector direction, out JVector result)
    {
        var best = float.MinValue;
        result = default;
        foreach (ref readonly var point in _points.AsSpan())
        {
            var far = JVector.Dot(point, direction);
            if (far > best) (best, result) = (far, point);
        }
    }

    public override void CalculateBoundingBox(in JQuaternion orientation, in JVector position, out JBoundingBox box)
    {
        JVector low = new(float.MaxValue), high = new(float.MinValue);
        foreach (ref readonly var point in _points.AsSpan())
        {
            var at = JVector.Transform(JVector.Transform(point, Rotation) + Centre, orientation) + position;
            (low, high) = (JVector.Min(low, at), JVector.Max(high, at));
        }
        box = new(low, high);
    }

    protected override bool Raycast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        HullSupport skin = new(this);
        return NarrowPhase.RayCast(skin, origin, direction, out lambda, out normal) && lambda > 1e-6f;
    }

    /// <summary>The hull in its own space, as the physics library's ray cast expects it.</summary>
    private readonly struct HullSupport(HullSolid hull) : ISupportMappable
    {
        public void SupportMap(in JVector direction, out JVector result) => hull.Support(direction, out result);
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
internal sealed class FacetSolid(Collider collider, Vector3 a, Vector3 b, Vector3 c) : Solid(collider)
{
    private readonly JVector _a = a, _b = b, _c = c;
    private readonly JVector _normal = JVector.NormalizeSafe(JVector.Cross(c - a, b - a));

    protected override void Support(in JVector direction, out JVector result)
    {
        var (first, second, third) = (JVector.Dot(_a, direction), JVector.Dot(_b, direction), JVector.Dot(_c, direction));
        result = first >= second && first >= third ? _a : second >= third ? _b : _c;
        if (JVector.Dot(_normal, direction) < 0) result -= _normal * 0.1f; // adds some thickness, so that fast objects don't pass through
    }

    public override void CalculateBoundingBox(in JQuaternion orientation, in JVector position, out JBoundingBox box)
    {
        JVector low = new(float.MaxValue), high = new(float.MinValue);
        ReadOnlySpan<JVector> points = [_a, _b, _c, _a - _normal * 0.1f, _b - _normal * 0.1f, _c - _normal * 0.1f];
        foreach (ref readonly var point in points)
        {
            var at = JVector.Transform(JVector.Transform(point, Rotation) + Centre, orientation) + position;
            (low, high) = (JVector.Min(low, at), JVector.Max(high, at));
        }
        box = new(low, high);
    }

    protected override bool Raycast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        (normal, lambda) = (_normal, 0);
        var slope = JVector.Dot(direction, _normal);
        if (slope >= -1e-9f) return false;
        lambda = JVector.Dot(_a - origin, _normal) / slope;
        if (lambda < 0) return false;
        var at = origin + direction * lambda;
        return Inside(_a, _b, at) && Inside(_b, _c, at) && Inside(_c, _a, at);
    }

    private bool Inside(in JVector from, in JVector to, in JVector at) =>
        JVector.Dot(JVector.Cross(to - from, at - from), _normal) <= 1e-6f;

    public override int GetCorners(Span<JVector> points, out float radius)
    {
        radius = 0;
        return 0;
    }
}
