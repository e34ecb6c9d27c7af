namespace Fenwaith.Content;

/// <summary>The data that all vehicles of one design share: meshes, moving parts, the cannon's mount, and the rocket tubes.</summary>
public sealed class VehicleShape(Mesh mesh, Mesh lowDetailMesh, ImmutableArray<JointPlan> joints)
{
    private const float LowDetailDistance = 32;
    private static readonly LazyCache<VehicleDesign, VehicleShape> _shapes = new();

    public Mesh Mesh { get; } = mesh;
    public Mesh LowDetailMesh { get; } = lowDetailMesh;
    public ImmutableArray<JointPlan> Joints { get; } = joints;
    public required Armament Armament { get; init; }
    public required bool IsElite { get; init; }

    /// <summary>Box around the visible engine at the back, in the vehicle's space. Hits inside it can start a fire.</summary>
    public required (Vector3 Centre, Vector3 Size) EngineBox { get; init; }

    /// <summary>The mount for the cannon.</summary>
    public required GunMount Mount { get; init; }

    /// <summary>Position of the cannon's mount in the vehicle's space.</summary>
    public required Vector3 MountPosition { get; init; }

    /// <summary>Positions of the openings of the rocket tubes, box by box.</summary>
    public required ImmutableArray<Vector3> TubePositions { get; init; }

    /// <summary>Index of the moving part that carries the rocket tubes.</summary>
    public required int TubeJoint { get; init; }

    /// <summary>Box around the resting vehicle, without cannon and antennas.</summary>
    public (Vector3 Min, Vector3 Max) Bounds { get; } = GetBounds(mesh, joints);

    /// <summary>Height of the vehicle's highest point, including antennas.</summary>
    public float TopHeight => Mesh.Vertices.Max(vertex => vertex.Position.Y + Joints[vertex.Joint].Pivot.Y);

    /// <summary>How far the gun can be lowered for each direction of the turret, see <see cref="Content.GunClearance"/>.</summary>
    public ImmutableArray<float> GunClearance => field.IsDefault ? field = Content.GunClearance.ComputeAngles(this) : field;

    /// <summary>Returns all joints with a name and any number: "Wheel" finds "Wheel1" and "Wheel2". The right side comes first.</summary>
    public JointPlan[] FindJoints(string name) => [.. Joints.Where(joint => joint.IsNamed(name))];

    /// <summary>Returns the shape of a design. It is made only once for each design.</summary>
    public static VehicleShape GetShape(VehicleDesign design) => _shapes.Get(design, () => VehicleBuilder.BuildShape(design));

    /// <summary>Computes in advance what <see cref="BuildModel(Color)"/> and the vehicle's drive will need.</summary>
    public void PrepareData() => _ = (GunClearance, Cannon);

    /// <summary>The cannon that belongs to this model.</summary>
    public CannonShape Cannon => CannonShape.GetShape(Armament, IsElite, Mount);

    /// <summary>Creates the vehicle's nodes: "Body" with "Turret", "Gun", wheels, legs or rotors below it, and its own cannon.</summary>
    /// <param name="teamColor">Colour of the lamps, which show the vehicle's team.</param>
    public Node BuildModel(Color teamColor) => BuildModel(teamColor, Cannon);

    /// <param name="cannon">A cannon for this vehicle's mount. If it is null, the node "joint_gunbarrel" stays empty.</param>
    public Node BuildModel(Color teamColor, CannonShape? cannon)
    {
        var nodes = new Node[Joints.Length];
        for (var i = 0; i < nodes.Length; i++)
        {
            var joint = Joints[i];
            nodes[i] = new Node(joint.Name, position: joint.ParentIndex < 0 ? joint.Pivot : joint.Pivot - Joints[joint.ParentIndex].Pivot);
            if (joint.ParentIndex >= 0) nodes[joint.ParentIndex].Add(nodes[i]);
            // Each track has several meshes with its links in different positions. At first, only the first one is visible.
            var isHiddenTrack = joint.IsNamed("Track") && joint.Name is not ("Track1" or "Track4");
            if (isHiddenTrack) nodes[i].LocalScale = Game.TankTrack.HiddenLinkScale;
        }
        var gun = Array.FindIndex(nodes, static node => node.Name == "Gun");
        var mountNode =
            new Node("joint_gunbarrel", position: MountPosition - Joints[gun].Pivot) { new GunMount.MountNode { Mount = Mount } };
        nodes[gun].Add(mountNode);
        if (cannon != null)
        {
            var cannonNode = cannon.BuildModel(out _);
            for (var i = 0; i < cannon.BarrelCount; i++) cannonNode.Add(new Node($"Muzzle{i}", position: cannon.GetMuzzlePosition(i)));
            mountNode.Add(cannonNode);
        }
        for (var i = 0; i < TubePositions.Length; i++)
            nodes[TubeJoint].Add(new Node($"Tube{i}", position: TubePositions[i] - Joints[TubeJoint].Pivot));
        nodes[0].Add(new Model
        {
            Mesh = Mesh,
            Lods = [(LowDetailDistance, LowDetailMesh)],
            Joints = nodes,
            CastsShadow = true,
            Materials = { new Material(MaterialKind.Solid, teamColor) },
        });
        return nodes[0];
    }

    private static (Vector3, Vector3) GetBounds(Mesh mesh, ImmutableArray<JointPlan> joints)
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var vertex in mesh.Vertices)
        {
            if (vertex.ThinFlag != 0) continue;
            var position = vertex.Position + joints[vertex.Joint].Pivot;
            (min, max) = (Vector3.Min(min, position), Vector3.Max(max, position));
        }
        return (min, max);
    }
}
