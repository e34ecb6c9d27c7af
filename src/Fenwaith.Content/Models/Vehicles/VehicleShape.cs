namespace Fenwaith.Content;

/// <summary>What all vehicles of one design share: meshes, moving parts, the place for the cannon and the rocket tubes.</summary>
public sealed class VehicleShape(Mesh mesh, Mesh farMesh, ImmutableArray<JointPlan> joints)
{
    private const float FarDistance = 32;
    private static readonly Kept<Design, VehicleShape> _made = new();

    public Mesh Mesh { get; } = mesh;
    public Mesh FarMesh { get; } = farMesh;
    public ImmutableArray<JointPlan> Joints { get; } = joints;
    public required Armament Arms { get; init; }
    public required bool IsElite { get; init; }

    /// <summary>
    /// The box at the back in which a hit can start a fire, in the vehicle's space: what is seen of it is what shots find.
    /// </summary>
    public required (Vector3 Centre, Vector3 Size) Engine { get; init; }

    /// <summary>What the cannon stands on, and where, in the vehicle's space.</summary>
    public required GunMount Mount { get; init; }
    public required Vector3 MountPlace { get; init; }

    /// <summary>Mouths of the rocket tubes, box by box, and the moving part that carries them.</summary>
    public required ImmutableArray<Vector3> Tubes { get; init; }
    public required int TubeJoint { get; init; }

    /// <summary>Box around the resting vehicle, without cannon and antennas.</summary>
    public (Vector3 Low, Vector3 High) Box { get; } = BoxAround(mesh, joints);

    /// <summary>The height of its highest point, which may be an antenna's.</summary>
    public float Top => Mesh.Corners.Max(corner => corner.Position.Y + Joints[corner.Joint].Pivot.Y);

    /// <summary>How far the hull lets the gun down, see <see cref="Content.GunClearance"/>.</summary>
    public ImmutableArray<float> GunClearance => field.IsDefault ? field = Content.GunClearance.Of(this) : field;

    /// <summary>All that are called so, with a number behind: "Wheel" finds "Wheel1" and "Wheel2". The right side comes first.</summary>
    public JointPlan[] JointsNamed(string name) => [.. Joints.Where(joint => joint.IsNamed(name))];

    /// <summary>A shape depends on its design alone, so it is made once and kept.</summary>
    public static VehicleShape Of(Design design) => _made.Get(design, () => Workshop.Make(design));

    /// <summary>Works out what <see cref="Build(Color)"/> and the drive will ask for.</summary>
    public void Prepare() => _ = (GunClearance, Cannon);

    /// <summary>The model's own.</summary>
    public CannonShape Cannon => CannonShape.Of(Arms, IsElite, Mount);

    /// <summary>The vehicle as nodes: "Body" with "Turret", "Gun", wheels, legs or rotors below it, and its own cannon.</summary>
    /// <param name="side">Colour of its side lamps.</param>
    public Node Build(Color side) => Build(side, Cannon);

    /// <param name="cannon">Made for this vehicle's mount. None: its place, "joint_gunbarrel", stays free.</param>
    public Node Build(Color side, CannonShape? cannon)
    {
        var nodes = new Node[Joints.Length];
        for (var i = 0; i < nodes.Length; i++)
        {
            var joint = Joints[i];
            nodes[i] = new Node(joint.Name, at: joint.Parent < 0 ? joint.Pivot : joint.Pivot - Joints[joint.Parent].Pivot);
            if (joint.Parent >= 0) nodes[joint.Parent].Add(nodes[i]);
            // The links of a track stand in several places, and only the first is seen.
            var isFurtherPlace = joint.IsNamed("Track") && joint.Name is not ("Track1" or "Track4");
            if (isFurtherPlace) nodes[i].LocalScale = Game.TankTracksController.Hidden;
        }
        var gun = Array.FindIndex(nodes, static node => node.Name == "Gun");
        var place = new Node("joint_gunbarrel", at: MountPlace - Joints[gun].Pivot) { new GunMount.Joint { Mount = Mount } };
        nodes[gun].Add(place);
        if (cannon != null)
        {
            var look = cannon.Build(out _);
            for (var i = 0; i < cannon.Barrels; i++) look.Add(new Node($"Muzzle{i}", at: cannon.Muzzle(i)));
            place.Add(look);
        }
        for (var i = 0; i < Tubes.Length; i++) nodes[TubeJoint].Add(new Node($"Tube{i}", at: Tubes[i] - Joints[TubeJoint].Pivot));
        nodes[0].Add(new Model
        {
            Mesh = Mesh,
            Plainer = [(FarDistance, FarMesh)],
            Joints = nodes,
            CastsShadow = true,
            Materials = { new Material(MaterialKind.Solid, side) },
        });
        return nodes[0];
    }

    private static (Vector3, Vector3) BoxAround(Mesh mesh, ImmutableArray<JointPlan> joints)
    {
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var corner in mesh.Corners)
        {
            if (corner.Thin != 0) continue;
            var at = corner.Position + joints[corner.Joint].Pivot;
            (low, high) = (Vector3.Min(low, at), Vector3.Max(high, at));
        }
        return (low, high);
    }
}
