namespace Fenwaith.Content;

/// <summary>
/// Computes how far a gun can be lowered before it touches the hull, for each turret direction, so that barrels don't
/// pass through the vehicle. It finds the first of many points on the hull that the barrels would touch.
/// </summary>
internal sealed class GunClearance
{
    private const int DirectionCount = 24, PointsPerEdge = 4;

    // Half the width or height of a group of barrels, as a multiple of a barrel's radius, for the thickest cannon that fits. Robots have up
    // to two barrels above each other on each arm, and other vehicles up to three side by side.
    private const float OneBarrelFactor = 1.9f, TwoBarrelsFactor = 3.8f, ThreeBarrelsFactor = 5.6f;

    private readonly VehicleShape _shape;
    private readonly Vector3 _turretPivot, _gunPivot;
    private readonly float _muzzleDistance;
    private readonly float _halfWidth;

    /// <summary>Height of the lower edge of the barrels above the gun's pivot. It is usually negative.</summary>
    private readonly float _undersideHeight;

    private GunClearance(VehicleShape shape)
    {
        var (mount, mountPosition) = (shape.Mount, shape.MountPosition);
        var isOnArms = mount.ArmCount == 2;
        _shape = shape;
        _turretPivot = shape.Joints[VehicleBuilder.TurretJoint].Pivot;
        _gunPivot = shape.Joints[VehicleBuilder.GunJoint].Pivot;
        _muzzleDistance = mountPosition.Z - _gunPivot.Z + mount.Length;
        _halfWidth = mount.BarrelRadius * (isOnArms ? OneBarrelFactor : ThreeBarrelsFactor);
        var halfHeight = mount.BarrelRadius * (isOnArms ? TwoBarrelsFactor : OneBarrelFactor);
        _undersideHeight = mountPosition.Y - _gunPivot.Y - halfHeight;
    }

    /// <returns>Degrees by which the gun can be lowered, first straight ahead, and then in equal steps to the right.</returns>
    public static ImmutableArray<float> ComputeAngles(VehicleShape shape)
    {
        var clearance = new GunClearance(shape);
        var hullPoints = clearance.FindPointsBelow(shape.MountPosition.Y);
        return [.. Enumerable.Range(0, DirectionCount)
            .Select(i => clearance.GetMaxDepression(hullPoints, turretAngle: i * MathF.Tau / DirectionCount))];
    }

    /// <summary>Returns the degrees by which the gun can be lowered until it touches the first point.</summary>
    private float GetMaxDepression(List<Vector3> hullPoints, float turretAngle)
    {
        var maxDepression = 90f;
        var (sin, cos) = MathF.SinCos(turretAngle);
        foreach (var point in hullPoints)
        {
            // the point relative to the turret's axis, and then in the directions of the turret: to its side, and forwards
            var (x, z) = (point.X - _turretPivot.X, point.Z - _turretPivot.Z);
            var sideDistance = MathF.Abs(x * cos - z * sin);
            var forwardDistance = x * sin + z * cos;
            // the side distance is positive on both sides, so this covers both arms; single guns have an offset of 0
            var isBesideBarrels = MathF.Abs(sideDistance - _shape.Mount.ArmOffset) > _halfWidth;
            if (isBesideBarrels) continue;
            var distanceFromGunPivot = forwardDistance + _turretPivot.Z - _gunPivot.Z;
            if (FindTouchingAngle(distanceFromGunPivot, point.Y - _gunPivot.Y) is { } angle)
                maxDepression = MathF.Min(maxDepression, angle);
        }
        return MathF.Max(maxDepression, 0);
    }

    /// <summary>Returns the degrees by which the gun can be lowered until it touches a point, if it does.</summary>
    private float? FindTouchingAngle(float forwardDistance, float height)
    {
        var distance = MathF.Sqrt(height * height + forwardDistance * forwardDistance);
        if (forwardDistance <= 0 || distance > _muzzleDistance || distance < -_undersideHeight) return null;
        // The underside turns about the pivot at a constant distance. These are the angles at which the point and the underside lie.
        var pointAngle = MathF.Atan2(height, forwardDistance);
        var undersideAngle = MathF.Asin(_undersideHeight / distance);
        return float.RadiansToDegrees(undersideAngle - pointAngle);
    }

    /// <summary>Returns points along edges below the barrels, except on thin parts and on the turret.</summary>
    private List<Vector3> FindPointsBelow(float height)
    {
        var (vertices, indices) = (_shape.Mesh.Vertices, _shape.Mesh.Indices);
        var points = new List<Vector3>();
        for (var i = 0; i < indices.Length; i++)
        {
            var nextCorner = i % 3 == 2 ? i - 2 : i + 1; // of the same triangle
            var (start, end) = (vertices[indices[i]], vertices[indices[nextCorner]]);
            if (start.IsThin || IsOnTurret(start.Joint)) continue;
            for (var k = 0; k < PointsPerEdge; k++)
            {
                var point = _shape.Joints[start.Joint].Pivot + Vector3.Lerp(start.Position, end.Position, (float)k / PointsPerEdge);
                if (point.Y < height) points.Add(point);
            }
        }
        return points;
    }

    private bool IsOnTurret(int joint)
    {
        // parts always have higher numbers than the part that they belong to
        while (joint > VehicleBuilder.TurretJoint) joint = _shape.Joints[joint].ParentIndex;
        return joint == VehicleBuilder.TurretJoint;
    }
}
