namespace Fenwaith.Engine;

internal sealed class BoxSolid(Collider collider, Vector3 size) : Solid(collider)
{
    private readonly JVector _halfSize = Vector3.Max(Vector3.Abs(size), new(0.001f)) * 0.5f;

    protected override void GetSupportPoint(in JVector direction, out JVector result) =>
        result = new(direction.X < 0 ? -_halfSize.X : _halfSize.X, direction.Y < 0 ? -_halfSize.Y : _halfSize.Y,
            direction.Z < 0 ? -_halfSize.Z : _halfSize.Z);

    public override void CalculateBoundingBox(in JQuaternion orientation, in JVector position, out JBoundingBox box)
    {
        var matrix = JMatrix.CreateFromQuaternion(orientation * RotationInBody);
        var centre = JVector.Transform(CentreInBody, orientation) + position;
        JVector extent = new(
            MathF.Abs(matrix.M11) * _halfSize.X + MathF.Abs(matrix.M12) * _halfSize.Y + MathF.Abs(matrix.M13) * _halfSize.Z,
            MathF.Abs(matrix.M21) * _halfSize.X + MathF.Abs(matrix.M22) * _halfSize.Y + MathF.Abs(matrix.M23) * _halfSize.Z,
            MathF.Abs(matrix.M31) * _halfSize.X + MathF.Abs(matrix.M32) * _halfSize.Y + MathF.Abs(matrix.M33) * _halfSize.Z);
        box = new(centre - extent, centre + extent);
    }

    protected override bool RaycastShape(in JVector origin, in JVector direction, out JVector normal, out float distanceFactor)
    {
        // The ray is inside the box where it is between both sides along all axes: from the last entry to the first exit.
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
        normal[axis] = direction[axis] > 0 ? -1 : 1;
        return true;
    }

    public override int GetProbes(Span<JVector> points)
    {
        for (var i = 0; i < 8; i++)
        {
            JVector corner = new((i & 1) == 0 ? -_halfSize.X : _halfSize.X, (i & 2) == 0 ? -_halfSize.Y : _halfSize.Y,
                (i & 4) == 0 ? -_halfSize.Z : _halfSize.Z);
            points[i] = ToBodySpace(corner);
        }
        return 8;
    }
}
