namespace Fenwaith.Engine;

/// <summary>A capsule along its y axis, or a sphere if the length is 0.</summary>
internal sealed class CapsuleSolid(Collider collider, float radius, float length) : Solid(collider)
{
    private readonly float _radius = MathF.Max(radius, 0.001f), _halfLength = MathF.Max(length, 0) * 0.5f;

    private bool IsSphere => _halfLength == 0;

    public override float ProbeRadius => _radius;

    protected override void GetSupportPoint(in JVector direction, out JVector result)
    {
        result = JVector.NormalizeSafe(direction) * _radius;
        result.Y += direction.Y < 0 ? -_halfLength : _halfLength;
    }

    public override void CalculateBoundingBox(in JQuaternion orientation, in JVector position, out JBoundingBox box)
    {
        var halfAxis = JVector.Transform(new JVector(0, _halfLength, 0), orientation * RotationInBody);
        var extent = JVector.Abs(halfAxis) + new JVector(_radius);
        var centre = JVector.Transform(CentreInBody, orientation) + position;
        box = new(centre - extent, centre + extent);
    }

    protected override bool RaycastShape(
        in JVector origin, in JVector direction, out JVector normal, out float distanceFactor)
    {
        normal = default;
        distanceFactor = float.MaxValue;
        if (Contains(origin)) return false;
        // A hit on the side is always the first one, because the round ends don't stick out of the cylinder's surface.
        if (!IsSphere && RaycastSide(origin, direction, ref normal, ref distanceFactor)) return true;
        RaycastEnd(-_halfLength, origin, direction, ref normal, ref distanceFactor);
        if (!IsSphere) RaycastEnd(_halfLength, origin, direction, ref normal, ref distanceFactor);
        return distanceFactor < float.MaxValue;
    }

    private bool Contains(in JVector point)
    {
        var axisY = Math.Clamp(point.Y, -_halfLength, _halfLength); // of the nearest point on the axis
        var offsetY = point.Y - axisY;
        return point.X * point.X + offsetY * offsetY + point.Z * point.Z < _radius * _radius;
    }

    private bool RaycastSide(in JVector origin, in JVector direction, ref JVector normal, ref float distanceFactor)
    {
        // The ray is on the surface where a * factor² + 2b * factor + c = 0.
        // The smaller solution is where it enters the cylinder.
        var a = direction.X * direction.X + direction.Z * direction.Z;
        var b = origin.X * direction.X + origin.Z * direction.Z;
        var c = origin.X * origin.X + origin.Z * origin.Z - _radius * _radius;
        var discriminant = b * b - a * c;
        var isVertical = a <= 1e-12f;
        if (isVertical || discriminant < 0) return false;
        var factor = (-b - MathF.Sqrt(discriminant)) / a;
        if (factor < 0 || MathF.Abs(origin.Y + factor * direction.Y) > _halfLength) return false;
        distanceFactor = factor;
        normal = new JVector(origin.X + factor * direction.X, 0, origin.Z + factor * direction.Z) * (1 / _radius);
        return true;
    }

    /// <summary>Casts a ray against the sphere at one end. Only changes the result if the hit is nearer.</summary>
    private void RaycastEnd(
        float centreY, in JVector origin, in JVector direction, ref JVector normal, ref float distanceFactor)
    {
        // The same equation as for the side, but in all three dimensions.
        var start = origin - new JVector(0, centreY, 0);
        var a = direction.LengthSquared();
        var b = JVector.Dot(start, direction);
        var discriminant = b * b - a * (start.LengthSquared() - _radius * _radius);
        if (discriminant < 0) return;
        var factor = (-b - MathF.Sqrt(discriminant)) / a;
        if (factor < 0 || factor >= distanceFactor) return;
        distanceFactor = factor;
        normal = (start + factor * direction) * (1 / _radius);
    }

    /// <summary>Returns the ends of the axis, which are the centres of the round ends.</summary>
    public override int GetProbes(Span<JVector> points)
    {
        points[0] = ToBodySpace(new JVector(0, _halfLength, 0));
        if (IsSphere) return 1;
        points[1] = ToBodySpace(new JVector(0, -_halfLength, 0));
        return 2;
    }
}
