namespace Fenwaith.Content;

/// <summary>Computes how far a vehicle's gun can be lowered before it touches the hull, for each direction of the turret.</summary>
internal static class GunClearance
{
    private const int StepCount = 24, PointsPerEdge = 4;

    /// <summary>Distance from the centre of a single barrel to its edge, in calibres, for the thickest cannon.</summary>
    private const float SingleBarrelRadius = 1.9f;

    /// <summary>Distance from the centre of three barrels side by side to their outer edge, in calibres, for the thickest cannon.</summary>
    private const float TripleBarrelRadius = 5.6f;

    /// <summary>
    /// Distance from the centre of two barrels above each other to their lower edge, in calibres, for the thickest cannon.
    /// </summary>
    private const float StackedBarrelRadius = 3.8f;

    /// <returns>Degrees by which the gun can be lowered for each direction of the turret: first straight ahead, and then in equal steps to
    /// the right.</returns>
    public static ImmutableArray<float> ComputeAngles(VehicleShape shape)
    {
        var (turretPivot, gunPivot, mount) = (shape.Joints[VehicleBuilder.TurretJoint].Pivot, shape.Joints[VehicleBuilder.GunJoint].Pivot,
            shape.Mount);
        var halfWidth = mount.Calibre * (mount.ArmCount == 1 ? TripleBarrelRadius : SingleBarrelRadius);
        var maxDistance = shape.MountPosition.Z - gunPivot.Z + mount.Length;
        var undersideHeight = shape.MountPosition.Y - gunPivot.Y
            - mount.Calibre * (mount.ArmCount == 1 ? SingleBarrelRadius : StackedBarrelRadius);
        var hullPoints = FindPointsBelow(shape.MountPosition.Y, shape);
        var minAngles = new float[StepCount];
        Array.Fill(minAngles, 90);
        for (var step = 0; step < StepCount; step++)
        {
            var (sin, cos) = MathF.SinCos(step * MathF.Tau / StepCount);
            foreach (var point in hullPoints)
            {
                var (x, y, z) = (point.X - turretPivot.X, point.Y - gunPivot.Y, point.Z - turretPivot.Z);
                if (MathF.Abs(MathF.Abs(x * cos - z * sin) - mount.ArmOffset) > halfWidth) continue; // the barrels pass beside this point
                var forwardDistance = x * sin + z * cos + turretPivot.Z - gunPivot.Z;
                var distance = MathF.Sqrt(y * y + forwardDistance * forwardDistance);
                if (forwardDistance <= 0 || distance > maxDistance || distance < -undersideHeight) continue;
                minAngles[step] = MathF.Min(minAngles[step],
                    float.RadiansToDegrees(MathF.Asin(undersideHeight / distance) - MathF.Atan2(y, forwardDistance)));
            }
        }
        return [.. minAngles.Select(static angle => MathF.Max(angle, 0))];
    }

    /// <summary>
    /// Returns points along all edges of the vehicle that don't turn with the gun. Points above the barrels are left out, because the gun
    /// is lowered away from them.
    /// </summary>
    private static List<Vector3> FindPointsBelow(float height, VehicleShape shape)
    {
        var (vertices, indices, joints) = (shape.Mesh.Vertices, shape.Mesh.Indices, shape.Joints);
        var points = new List<Vector3>();
        for (var i = 0; i < indices.Length; i++)
        {
            var (start, end) = (vertices[indices[i]], vertices[indices[i % 3 == 2 ? i - 2 : i + 1]]);
            if (start.ThinFlag != 0 || TurnsWithGun(start.Joint)) continue;
            for (var pointIndex = 0; pointIndex < PointsPerEdge; pointIndex++)
            {
                var point = joints[start.Joint].Pivot + Vector3.Lerp(start.Position, end.Position, (float)pointIndex / PointsPerEdge);
                if (point.Y < height) points.Add(point);
            }
        }
        return points;

        bool TurnsWithGun(int joint)
        {
            while (joint > VehicleBuilder.TurretJoint) joint = joints[joint].ParentIndex;
            return joint == VehicleBuilder.TurretJoint;
        }
    }
}
