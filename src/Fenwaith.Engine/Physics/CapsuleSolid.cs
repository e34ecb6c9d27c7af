using Jitter2.LinearMath;

namespace Fenwaith.Engine;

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

        return RaycastSide(origin, direction, ref normal, ref distanceFactor)
            || RaycastEnds(origin, direction, ref normal, ref distanceFactor);
    }

    /// <summary>Casts a ray against the cylinder between the round ends, by solving a * distance² + 2b * distance + c = 0.</summary>
    private bool RaycastSide(in JVector origin, in JVector direction, ref JVector normal, ref float distanceFactor)
    {
        var a = direction.X * direction.X + direction.Z * direction.Z;
        var b = origin.X * direction.X + origin.Z * direction.Z;
        var c = origin.X * origin.X + origin.Z * origin.Z - _radius * _radius;
        if (_halfLength <= 0 || a <= 1e-12f || b * b - a * c < 0) return false;
        var distance = (-b - MathF.Sqrt(b * b - a * c)) / a;
        if (distance < 0 || MathF.Abs(origin.Y + distance * direction.Y) > _halfLength) return false;
        distanceFactor = distance;
        normal = new JVector(origin.X + distance * direction.X, 0, origin.Z + distance * direction.Z) * (1 / _radius);
        return true;
    }

    /// <summary>Casts a ray against the spheres at both ends. Of a capsule without a length, both are the same.</summary>
    private bool RaycastEnds(in JVector origin, in JVector direction, ref JVector normal, ref float distanceFactor)
    {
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
