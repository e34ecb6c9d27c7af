namespace Fenwaith.Content;

/// <summary>What all vehicles of one design share: meshes, moving parts and the mouths of the barrels.</summary>
public sealed class VehicleShape(Mesh mesh, Mesh farMesh, ImmutableArray<JointPlan> joints, ImmutableArray<Vector3> muzzles)
{
    private const float FarDistance = 32;
    private static readonly Dictionary<Design, VehicleShape> _made = [];

    public Mesh Mesh { get; } = mesh;
    public Mesh FarMesh { get; } = farMesh;
    public ImmutableArray<JointPlan> Joints { get; } = joints;
    public ImmutableArray<Vector3> Muzzles { get; } = muzzles;

    /// <summary>Box around the resting vehicle, without antennas.</summary>
    public (Vector3 Low, Vector3 High) Box { get; } = BoxAround(mesh, joints);

    /// <summary>A shape depends on its design alone, so it is made once and kept.</summary>
    public static VehicleShape Of(Design design)
    {
        lock (_made)
            if (_made.TryGetValue(design, out var known)) return known;
        var made = Workshop.Make(design);
        lock (_made) return _made[design] = made;
    }

    /// <summary>The vehicle as nodes: "Body" with "Turret", "Gun", wheels, legs or rotors below it, shown by one model.</summary>
    /// <param name="side">Colour of its side lamps.</param>
    public Node Build(Color side)
    {
        var nodes = new Node[Joints.Length];
        for (var i = 0; i < nodes.Length; i++)
        {
            var (name, parent, pivot) = Joints[i];
            nodes[i] = new Node(name, at: parent < 0 ? pivot : pivot - Joints[parent].Pivot);
            if (parent >= 0) nodes[parent].Add(nodes[i]);
            if (name.StartsWith("Track", StringComparison.Ordinal) && name is not ("Track1" or "Track4")) nodes[i].LocalScale = Game.TankTracksController.Hidden;
        }
        var gun = Array.FindIndex(nodes, static node => node.Name == "Gun");
        for (var i = 0; i < Muzzles.Length; i++) nodes[gun].Add(new Node($"Muzzle{i}", at: Muzzles[i] - Joints[gun].Pivot));
        nodes[0].Add(new Model { Mesh = Mesh, Plainer = [(FarDistance, FarMesh)], Joints = nodes, CastsShadow = true, Materials = { new Material(MaterialKind.Solid, side) } });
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
