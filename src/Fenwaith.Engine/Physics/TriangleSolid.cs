namespace Fenwaith.Engine;

/// <summary>One triangle of a static mesh. Rays only hit it from the front.</summary>
internal sealed class TriangleSolid(Collider collider, Vector3 a, Vector3 b, Vector3 c) : Solid(collider)
{
    /// <summary>Thickness in metres. Without it, fast objects would pass through.</summary>
    private const float Thickness = 0.1f;

    private readonly JVector _a = a, _b = b, _c = c;
    private readonly JVector _normal = JVector.NormalizeSafe(JVector.Cross(c - a, b - a));

    protected override void GetSupportPoint(in JVector direction, out JVector result)
    {
        var (distanceA, distanceB, distanceC) = (JVector.Dot(_a, direction), JVector.Dot(_b, direction), JVector.Dot(_c, direction));
        result = distanceA >= distanceB && distanceA >= distanceC ? _a : distanceB >= distanceC ? _b : _c;
        if (JVector.Dot(_normal, direction) < 0) result -= _normal * Thickness;
    }

    public override void CalculateBoundingBox(in JQuaternion orientation, in JVector position, out JBoundingBox box)
    {
        var thickness = _normal * Thickness;
        ReadOnlySpan<JVector> points = [_a, _b, _c, _a - thickness, _b - thickness, _c - thickness];
        box = GetBoundingBox(points, orientation, position);
    }

    protected override bool RaycastShape(in JVector origin, in JVector direction, out JVector normal, out float distanceFactor)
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

    public override int GetProbes(Span<JVector> points) => 0; // never part of a dynamic body, which could fall to the ground
}
