namespace Fenwaith.Content;

/// <summary>The model of a cannon for a certain mount: a base, and a moving part for each barrel, which recoils or turns.</summary>
public sealed class CannonShape(Mesh mesh, Mesh farMesh, ImmutableArray<Vector3> barrels, float length, CannonKind kind)
{
    private const float FarDistance = 32, RecoilSeconds = 0.19f;
    private static readonly LazyCache<(Armament, bool, GunMount), CannonShape> _shapes = new();

    public Mesh Mesh { get; } = mesh;
    public Mesh FarMesh { get; } = farMesh;
    public int Barrels => barrels.Length;

    /// <summary>Returns the position of a barrel's muzzle, relative to the mount.</summary>
    public Vector3 Muzzle(int barrel) => barrels[barrel] + new Vector3(0, 0, length);

    public static CannonShape Of(Armament arms, bool isElite, GunMount mount) =>
        _shapes.Get((arms, isElite, mount), () => VehicleBuilder.MakeCannon(arms, isElite, mount));

    /// <param name="motions">The animation to play for each barrel when it fires. Rotary barrels share one.</param>
    public Node Build(out ImmutableArray<Animator> motions)
    {
        var look = new Node("Cannon");
        var joints = new Node[barrels.Length + 1];
        joints[0] = look;
        for (var i = 0; i < barrels.Length; i++)
            look.Add(joints[i + 1] = new Node($"Barrel{i}", at: barrels[i]));
        look.Add(new Model
        {
            Mesh = Mesh,
            Lods = [(FarDistance, FarMesh)],
            Joints = joints,
            CastsShadow = true,
            Materials = { new Material(MaterialKind.Solid, Color.White) },
        });
        if (kind == CannonKind.Rotary)
        {
            var turning =
                new Animator { { "", new Animation(0.16f, (_, at) => Turn(joints, at), Loops: true) } };
            look.Add(turning);
            motions = [.. barrels.Select(_ => turning)];
        }
        else motions = [.. barrels.Select((rest, i) => CreateRecoil(joints[i + 1], rest))];
        return look;
    }

    /// <summary>Turns a rotary barrel by one sixth, which moves each tube to the position of the next one.</summary>
    private static void Turn(Node[] joints, float at)
    {
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, at * MathF.Tau / 6);
        for (var i = 1; i < joints.Length; i++) joints[i].LocalRotation = turn;
    }

    /// <summary>Creates the recoil animation of a barrel, which moves back at once and smoothly forwards again.</summary>
    private Animator CreateRecoil(Node barrel, Vector3 rest)
    {
        var motions = new Animator { { "", new Animation(RecoilSeconds, Back) } };
        barrel.Add(motions);
        return motions;

        void Back(Node node, float at)
        {
            var way = length * 0.11f * MathF.Min(at * 8, 1) * (1 - at) * (1 - at);
            node.LocalPosition = rest - new Vector3(0, 0, way);
        }
    }
}
