namespace Fenwaith.Content;

/// <summary>What all vehicles of one design share: meshes, moving parts, cannon mount, and rocket tubes.</summary>
public sealed class VehicleShape(Mesh mesh, Mesh lowDetailMesh, ImmutableArray<JointPlan> joints)
{
    private static readonly LazyCache<VehicleDesign, VehicleShape> _shapes = new();

    public Mesh Mesh { get; } = mesh;
    public Mesh LowDetailMesh { get; } = lowDetailMesh;
    public ImmutableArray<JointPlan> Joints { get; } = joints;
    public required Armament Armament { get; init; }
    public required bool IsElite { get; init; }

    /// <summary>Box around the visible engine at the back, in the vehicle's space. Hits inside it can start a fire.</summary>
    public required HitBox EngineBox { get; init; }

    /// <summary>Where a cannon is attached. It determines the cannon's size.</summary>
    public required GunMount Mount { get; init; }
    public required Vector3 MountPosition { get; init; }

    /// <summary>Positions of the openings of the rocket tubes, box by box.</summary>
    public required ImmutableArray<Vector3> TubePositions { get; init; }

    /// <summary>Index of the moving part that carries the rocket tubes.</summary>
    public required int TubeJoint { get; init; }

    /// <summary>Box around the resting vehicle, without cannon and antennas.</summary>
    public (Vector3 Min, Vector3 Max) Bounds { get; } = GetBounds(mesh, joints);

    /// <summary>Height of the vehicle's highest point, including antennas.</summary>
    public float TopHeight => Mesh.Vertices.Max(vertex => vertex.Position.Y + Joints[vertex.Joint].Pivot.Y);

    /// <summary>Degrees by which the gun can be lowered before it touches the hull, for each direction of the turret.</summary>
    /// <remarks>See <see cref="GunClearance.ComputeAngles"/>. They are computed when they are first needed.</remarks>
    public ImmutableArray<float> HullClearance
    {
        get
        {
            if (field.IsDefault) field = GunClearance.ComputeAngles(this);
            return field;
        }
    }

    /// <summary>The model of the vehicle's own cannon, which is built when it is first needed.</summary>
    public CannonShape Cannon => CannonModels.GetShape(Armament, IsElite, Mount);

    /// <summary>Returns the shape of a design. It is made only once for each design.</summary>
    public static VehicleShape GetShape(VehicleDesign design) => _shapes.Get(design, () => VehicleBuilders.BuildShape(design));

    public JointPlan[] FindJoints(JointKind kind) => [.. Joints.Where(joint => joint.Kind == kind)];

    /// <summary>Returns moving parts that exist on both sides, such as the wheels of each axle.</summary>
    public (JointPlan Right, JointPlan Left)[] FindPairs(JointKind kind)
    {
        var joints = FindJoints(kind); // first those of the right side
        return [.. joints.Take(joints.Length / 2).Zip(joints.Skip(joints.Length / 2))];
    }

    /// <summary>Computes in advance what would take too long during a frame. These properties keep their first value.</summary>
    public void Prepare()
    {
        _ = HullClearance;
        _ = Cannon;
    }

    private static (Vector3, Vector3) GetBounds(Mesh mesh, ImmutableArray<JointPlan> joints)
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var vertex in mesh.Vertices)
        {
            if (vertex.IsThin) continue;
            var position = vertex.Position + joints[vertex.Joint].Pivot;
            (min, max) = (Vector3.Min(min, position), Vector3.Max(max, position));
        }
        return (min, max);
    }
}

/// <summary>The moving parts of vehicles. The nodes of a vehicle are named after them.</summary>
public enum JointKind
{
    Body, Turret, Gun,

    /// <summary>The links of a track, in one of the positions that its animation shows.</summary>
    Track,
    Wheel,

    /// <summary>A steered wheel in front of the tracks.</summary>
    Front,
    Ball, Thigh, Shin, Foot, Rotor,
}

/// <summary>A moving part, which turns about its pivot and follows its parent. Pivots are in the vehicle's space.</summary>
/// <param name="Number">Number among all parts of the same kind, beginning with 1 on the right side. 0 for body, turret and gun.</param>
/// <param name="ParentIndex">Index of the joint that this one follows, or -1 for the body.</param>
public readonly record struct JointPlan(JointKind Kind, int Number, int ParentIndex, Vector3 Pivot)
{
    public string Name => Number == 0 ? $"{Kind}" : $"{Kind}{Number}";

    public bool IsHidden { get; init; }
}
