namespace Fenwaith.Content;

/// <summary>The model of a cannon for a certain mount: a base, and a moving part for each barrel, which recoils or turns.</summary>
public sealed class CannonShape(Mesh mesh, Mesh lowDetailMesh, ImmutableArray<Vector3> barrelPositions, float length, CannonKind kind)
{
    private const float LowDetailDistance = 32, RecoilSeconds = 0.19f, SecondsPerTube = 0.16f;
    private static readonly LazyCache<(Armament, bool, GunMount), CannonShape> _shapes = new();

    public Mesh Mesh { get; } = mesh;
    public Mesh LowDetailMesh { get; } = lowDetailMesh;
    public int BarrelCount => barrelPositions.Length;

    /// <summary>Returns the position of a barrel's muzzle, relative to the mount.</summary>
    public Vector3 GetMuzzlePosition(int barrelIndex) => barrelPositions[barrelIndex] + new Vector3(0, 0, length);

    public static CannonShape GetShape(Armament armament, bool isElite, GunMount mount) =>
        _shapes.Get((armament, isElite, mount), () => CannonBuilder.BuildCannon(armament, isElite, mount));

    /// <returns>The cannon's node, and the animation to play for each barrel when it fires. Rotary barrels share one.</returns>
    public (Node Node, ImmutableArray<Animator> FireAnimators) BuildModel()
    {
        var cannonNode = new Node("Cannon");
        var joints = new Node[barrelPositions.Length + 1]; // the first joint is the base
        joints[0] = cannonNode;
        for (var i = 0; i < barrelPositions.Length; i++)
            cannonNode.Add(joints[i + 1] = new Node($"Barrel{i}", position: barrelPositions[i]));
        cannonNode.Add(new Model
        {
            Mesh = Mesh,
            Lods = [(LowDetailDistance, LowDetailMesh)],
            Joints = joints,
            CastsShadow = true,
            Materials = { new Material(MaterialKind.Solid, Color.White) },
        });
        if (kind != CannonKind.Rotary)
            return (cannonNode, [.. barrelPositions.Select((restPosition, i) => CreateRecoil(joints[i + 1], restPosition))]);
        var rotation = new Animation(SecondsPerTube, (_, progress) => RotateBarrels(joints, progress), Loops: true);
        var rotationAnimator = new Animator { rotation };
        cannonNode.Add(rotationAnimator);
        return (cannonNode, [.. barrelPositions.Select(_ => rotationAnimator)]);
    }

    /// <summary>Turns the rotary barrels until each tube has moved to the position of the next one.</summary>
    private static void RotateBarrels(Node[] joints, float progress)
    {
        var rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, progress * MathF.Tau / RotaryCannonBuilder.TubeCount);
        for (var i = 1; i < joints.Length; i++) joints[i].LocalRotation = rotation;
    }

    /// <summary>Creates the recoil animation of a barrel, which moves back at once and smoothly forwards again.</summary>
    private Animator CreateRecoil(Node barrel, Vector3 restPosition)
    {
        var animator = new Animator { new Animation(RecoilSeconds, MoveBack) };
        barrel.Add(animator);
        return animator;

        void MoveBack(Node node, float progress)
        {
            const float relativeDistance = 0.11f;
            var jerk = MathF.Min(progress * 8, 1); // the barrel is all the way back after an eighth of the time
            var distance = length * relativeDistance * jerk * (1 - progress) * (1 - progress);
            node.LocalPosition = restPosition - new Vector3(0, 0, distance);
        }
    }
}

/// <summary>The mount on which a vehicle carries its cannon. It determines the cannon's size.</summary>
/// <param name="Length">Length of a long barrel in metres.</param>
/// <param name="Calibre">Radius of a barrel in metres.</param>
/// <param name="ArmOffset">Metres from the centre to each of the two arms that carry barrels, or 0 for a single gun.</param>
public readonly record struct GunMount(float Length, float Calibre, float ArmOffset = 0)
{
    public int ArmCount => ArmOffset > 0 ? 2 : 1;

    public static GunMount operator *(GunMount mount, float scale) =>
        new(mount.Length * scale, mount.Calibre * scale, mount.ArmOffset * scale);

    /// <summary>Marks a node that carries a cannon, and holds the mount that the cannon has to fit.</summary>
    internal sealed class MountNode : Component
    {
        public required GunMount Mount { get; init; }

        /// <summary>Whether the cannon is shown without a vehicle, and so needs a post to stand on.</summary>
        public bool HasPost { get; init; }
    }
}
