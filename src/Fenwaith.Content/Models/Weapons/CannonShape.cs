namespace Fenwaith.Content;

/// <summary>The model of a cannon: a base, and a moving part for each barrel, which recoils or turns.</summary>
public sealed class CannonShape(Mesh mesh, Mesh lowDetailMesh, ImmutableArray<Vector3> barrelPositions, float length, CannonKind kind)
{
    private const float LowDetailDistance = 32, RecoilSeconds = 0.19f;

    /// <summary>Each barrel of a rotary cannon is a bundle of tubes, which turns by one tube in this time.</summary>
    private const float SecondsPerTube = 0.16f;

    public Mesh Mesh { get; } = mesh;
    public Mesh LowDetailMesh { get; } = lowDetailMesh;
    public int BarrelCount => barrelPositions.Length;

    public Vector3 GetMuzzlePosition(int barrelIndex) => barrelPositions[barrelIndex] + new Vector3(0, 0, length);

    /// <returns>The cannon's node, and the animation to play for each barrel when it fires. Rotary barrels share one.</returns>
    public (Node Node, ImmutableArray<Animator> FireAnimators) BuildModel()
    {
        var cannonNode = new Node("Cannon");
        var joints = new Node[barrelPositions.Length + 1]; // the first joint is the base
        joints[0] = cannonNode;
        for (var i = 0; i < barrelPositions.Length; i++)
        {
            joints[i + 1] = new Node($"Barrel{i}", position: barrelPositions[i]);
            cannonNode.Add(joints[i + 1]);
        }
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

    private Animator CreateRecoil(Node barrel, Vector3 restPosition)
    {
        var animator = new Animator { new Animation(RecoilSeconds, MoveBack) };
        barrel.Add(animator);
        return animator;

        void MoveBack(Node node, float progress)
        {
            const float relativeDistance = 0.11f;
            var jerk = MathF.Min(progress * 8, 1); // the barrel is all the way back after an eighth of the time
            var remaining = 1 - progress; // squared, so that the barrel slows down on its way forwards
            var distance = length * relativeDistance * jerk * remaining * remaining;
            node.LocalPosition = restPosition - new Vector3(0, 0, distance);
        }
    }
}
