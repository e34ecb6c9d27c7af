namespace Fenwaith.Content;

/// <summary>Builds the flags and bases of both teams, in the colours of the player's team and the enemy's.</summary>
internal static class FlagsAndBases
{
    /// <summary>
    /// Creates the flags and bases of a map, and the component that manages them. Maps without flags and bases need this component too.
    /// </summary>
    public static Node Build((Vector3 TeamA, Vector3 TeamB)? flags, (Vector3 TeamA, Vector3 TeamB)? bases)
    {
        CtfFlag[] ctfFlags = flags is var (positionA, positionB)
            ? [CreateFlag(isTeamA: true, positionA, positionB), CreateFlag(isTeamA: false, positionB, positionA)]
            : [];
        CtbBase[] ctfBases = bases is var (baseA, baseB)
            ? [CreateBase(isTeamA: true, baseA, baseB), CreateBase(isTeamA: false, baseB, baseA)]
            : [];
        var node = new Node("CtfManager") { new CtfManager { Flags = [.. ctfFlags], Bases = [.. ctfBases] } };
        foreach (var flag in ctfFlags) node.Add(flag.Node);
        foreach (var ctfBase in ctfBases) node.Add(ctfBase.Node);
        return node;
    }

    private static CtfFlag CreateFlag(bool isTeamA, Vector3 position, Vector3 enemyPosition)
    {
        var material = new Material(MaterialKind.Solid, Color.White);
        var clothAnimator = new Animator(autoPlay: true) { { "", new Animation(2.6f, AnimateCloth, Loops: true) } };
        var cloth =
            new Node("Cloth") { new Model { Mesh = FlagMeshes.Cloth, Materials = { material }, CastsShadow = true }, clothAnimator };
        var pole = new Node("Flag") { new Model { Mesh = FlagMeshes.Pole, Materials = { material }, CastsShadow = true }, cloth };
        var flag = new CtfFlag { IsTeamA = isTeamA, Radius = FlagMeshes.FlagRadius, TeamMaterial = material, Flag = pole };
        _ = new Node("Portal", position: position, rotation: GetAnglesTowards(position, enemyPosition))
        {
            flag,
            new Model { Mesh = FlagMeshes.FlagStand, Materials = { material } },
            pole,
        };
        return flag;
    }

    private static CtbBase CreateBase(bool isTeamA, Vector3 position, Vector3 enemyPosition)
    {
        var material = new Material(MaterialKind.Solid, Color.White);
        var ctfBase = new CtbBase { IsTeamA = isTeamA, Radius = FlagMeshes.BaseRadius, TeamMaterial = material };
        _ = new Node("Base", position: position, rotation: GetAnglesTowards(position, enemyPosition))
        {
            ctfBase,
            new Collider { Shape = ColliderShape.Box(1.2f, 9, 1.2f) with { DrawnMesh = FlagMeshes.Mast }, Centre = new(0, 4.5f, 0) },
            new Model { Mesh = FlagMeshes.BasePlate, Materials = { material }, CastsShadow = true },
            new Node("Mast") { new Model { Mesh = FlagMeshes.Mast, CastsShadow = true, BecomesSeeThrough = true } },
        };
        return ctfBase;
    }

    private static Vector3 GetAnglesTowards(Vector3 start, Vector3 end) =>
        new(0, float.RadiansToDegrees(MathF.Atan2(end.X - start.X, end.Z - start.Z)), 0);

    private static void AnimateCloth(Node cloth, float progress)
    {
        var (sin, _) = MathF.SinCos(progress * MathF.Tau);
        cloth.LocalAngles = new(0, 14 * sin, 3 * sin);
    }
}
