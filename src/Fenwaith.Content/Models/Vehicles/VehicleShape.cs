namespace Fenwaith.Content;

/// <summary>The data that all vehicles of one design share: meshes, moving parts, the cannon's mount, and the rocket tubes.</summary>
public sealed class VehicleShape(Mesh mesh, Mesh farMesh, ImmutableArray<JointPlan> joints)
{
    private const float FarDistance = 32;
    private static readonly LazyCache<VehicleDesign, VehicleShape> _shapes = new();

    public Mesh Mesh { get; } = mesh;
    public Mesh FarMesh { get; } = farMesh;
    public ImmutableArray<JointPlan> Joints { get; } = joints;
    public required Armament Armament { get; init; }
    public required bool IsElite { get; init; }

    /// <summary>Box around the visible engine at the back, in the vehicle's space. Hits inside it can start a fire.</summary>
    public required (Vector3 Centre, Vector3 Size) Engine { get; init; }

    /// <summary>The mount for the cannon.</summary>
    public required GunMount Mount { get; init; }

    /// <summary>Position of the cannon's mount in the vehicle's space.</summary>
    public required Vector3 MountPosition { get; init; }

    /// <summary>Positions of the openings of the rocket tubes, box by box.</summary>
    public required ImmutableArray<Vector3> Tubes { get; init; }

    /// <summary>Index of the moving part that carries the rocket tubes.</summary>
    public required int TubeJoint { get; init; }

    /// <summary>Box around the resting vehicle, without cannon and antennas.</summary>
    public (Vector3 Low, Vector3 High) Bounds { get; } = GetBounds(mesh, joints);

    /// <summary>Height of the vehicle's highest point, including antennas.</summary>
    public float Top => Mesh.Vertices.Max(corner => corner.Position.Y + Joints[corner.Joint].Pivot.Y);

    /// <summary>How far the gun can be lowered for each direction of the turret, see <see cref="Content.GunClearance"/>.</summary>
    public ImmutableArray<float> GunClearance => field.IsDefault ? field = Content.GunClearance.Of(this) : field;

    /// <summary>Returns all joints with a name and any number: "Wheel" finds "Wheel1" and "Wheel2". The right side comes first.</summary>
    public JointPlan[] FindJoints(string name) => [.. Joints.Where(joint => joint.IsNamed(name))];

    /// <summary>Returns the shape of a design. It is made only once for each design.</summary>
    public static VehicleShape Of(VehicleDesign design) => _shapes.Get(design, () => VehicleBuilder.Make(design));

    /// <summary>Computes in advance what <see cref="Build(Color)"/> and the vehicle's drive will need.</summary>
    public void Prepare() => _ = (GunClearance, Cannon);

    /// <summary>The cannon that belongs to this model.</summary>
    public CannonShape Cannon => CannonShape.Of(Armament, IsElite, Mount);

    /// <summary>Creates the vehicle's nodes: "Body" with "Turret", "Gun", wheels, legs or rotors below it, and its own cannon.</summary>
    /// <param name="side">Colour of the lamps, which show the vehicle's team.</param>
    public Node Build(Color side) => Build(side, Cannon);

    /// <param name="cannon">A cannon for this vehicle's mount. If it is null, the node "joint_gunbarrel" stays empty.</param>
    public Node Build(Color side, CannonShape? cannon)
    {
        var nodes = new Node[Joints.Length];
        for (var i = 0; i < nodes.Length; i++)
        {
            var joint = Joints[i];
            nodes[i] = new Node(joint.Name, at: joint.Parent < 0 ? joint.Pivot : joint.Pivot - Joints[joint.Parent].Pivot);
            if (joint.Parent >= 0) nodes[joint.Parent].Add(nodes[i]);
            // Each track has several meshes with its links in different positions. At first, only the first one is visible.
            var isFurtherPlace = joint.IsNamed("Track") && joint.Name is not ("Track1" or "Track4");
            if (isFurtherPlace) nodes[i].LocalScale = Game.TankTracksController.Hidden;
        }
        var gun = Array.FindIndex(nodes, static node => node.Name == "Gun");
        var place = new Node("joint_gunbarrel", at: MountPosition - Joints[gun].Pivot) { new GunMount.Joint { Mount = Mount } };
        nodes[gun].Add(place);
        if (cannon != null)
        {
            var look = cannon.Build(out _);
            for (var i = 0; i < cannon.Barrels; i++) look.Add(new Node($"Muzzle{i}", at: cannon.Muzzle(i)));
            place.Add(look);
        }
        for (var i = 0; i < Tubes.Length; i++)
            nodes[TubeJoint].Add(new Node($"Tube{i}", at: Tubes[i] - Joints[TubeJoint].Pivot));
        nodes[0].Add(new Model
        {
            Mesh = Mesh,
            Lods = [(FarDistance, FarMesh)],
            Joints = nodes,
            CastsShadow = true,
            Materials = { new Material(MaterialKind.Solid, side) },
        });
        return nodes[0];
    }

    private static (Vector3, Vector3) GetBounds(Mesh mesh, ImmutableArray<JointPlan> joints)
    {
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var corner in mesh.Vertices)
        {
            if (corner.Thin != 0) continue;
            var at = corner.Position + joints[corner.Joint].Pivot;
            (low, high) = (Vector3.Min(low, at), Vector3.Max(high, at));
        }
        return (low, high);
    }
}
