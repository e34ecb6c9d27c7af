namespace Fenwaith.Content;

/// <summary>Computes how far a vehicle's gun can be lowered before it touches the hull, for each direction of the turret.</summary>
internal static class GunClearance
{
    private const int Steps = 24, PointsOnEdge = 4;

    /// <summary>Calibres from the centre of a single barrel to its edge, for the thickest cannon that fits.</summary>
    private const float OneBarrelReach = 1.9f;

    /// <summary>Calibres from the centre of three barrels side by side to the outer edge, for the thickest cannon that fits.</summary>
    private const float ThreeBarrelReach = 5.6f;

    /// <summary>Calibres from the centre of two barrels above each other to the lower edge, for the thickest cannon that fits.</summary>
    private const float StackedBarrelReach = 3.8f;

    /// <returns>Degrees by which the gun can be lowered for each direction of the turret: first straight ahead, and then in equal steps to
    /// the right.</returns>
    public static ImmutableArray<float> Of(VehicleShape shape)
    {
        var (turret, gun, mount) = (shape.Joints[VehicleBuilder.Turret].Pivot, shape.Joints[VehicleBuilder.Gun].Pivot,
            shape.Mount);
        var half = mount.Calibre * (mount.ArmCount == 1 ? ThreeBarrelReach : OneBarrelReach);
        var reach = shape.MountPosition.Z - gun.Z + mount.Length;
        var underside = shape.MountPosition.Y - gun.Y
            - mount.Calibre * (mount.ArmCount == 1 ? OneBarrelReach : StackedBarrelReach);
        var hull = PointsBelow(shape.MountPosition.Y, shape);
        var least = new float[Steps];
        Array.Fill(least, 90);
        for (var step = 0; step < Steps; step++)
        {
            var (sine, cosine) = MathF.SinCos(step * MathF.Tau / Steps);
            foreach (var point in hull)
            {
                var (x, y, z) = (point.X - turret.X, point.Y - gun.Y, point.Z - turret.Z);
                if (MathF.Abs(MathF.Abs(x * cosine - z * sine) - mount.ArmOffset) > half) continue; // this point is beside the barrels
                var ahead = x * sine + z * cosine + turret.Z - gun.Z;
                var away = MathF.Sqrt(y * y + ahead * ahead);
                if (ahead <= 0 || away > reach || away < -underside) continue;
                least[step] = MathF.Min(least[step],
                    float.RadiansToDegrees(MathF.Asin(underside / away) - MathF.Atan2(y, ahead)));
            }
        }
        return [.. least.Select(static angle => MathF.Max(angle, 0))];
    }

    /// <summary>
    /// Returns points along all edges that don't turn with the gun. Points above the barrels are left out, because they are never in the
    /// way.
    /// </summary>
    private static List<Vector3> PointsBelow(float height, VehicleShape shape)
    {
        var (corners, indices, joints) = (shape.Mesh.Vertices, shape.Mesh.Indices, shape.Joints);
        var points = new List<Vector3>();
        for (var i = 0; i < indices.Length; i++)
        {
            var (from, to) = (corners[indices[i]], corners[indices[i % 3 == 2 ? i - 2 : i + 1]]);
            if (from.Thin != 0 || TurnsWithGun(from.Joint)) continue;
            for (var part = 0; part < PointsOnEdge; part++)
            {
                var point = joints[from.Joint].Pivot + Vector3.Lerp(from.Position, to.Position, (float)part / PointsOnEdge);
                if (point.Y < height) points.Add(point);
            }
        }
        return points;

        bool TurnsWithGun(int joint)
        {
            while (joint > VehicleBuilder.Turret) joint = joints[joint].Parent;
            return joint == VehicleBuilder.Turret;
        }
    }
}
