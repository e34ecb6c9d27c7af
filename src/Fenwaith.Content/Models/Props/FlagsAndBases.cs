namespace Fenwaith.Content;

/// <summary>Builds the flags and bases of both teams. They are white until the battle starts and shows the colours of the teams.</summary>
internal static class FlagsAndBases
{
    /// <summary>Creates the flags and bases of a map, if it has any, and the component that manages them.</summary>
    public static Node Build((Vector3 TeamA, Vector3 TeamB)? flagPositions, (Vector3 TeamA, Vector3 TeamB)? basePositions)
    {
        Node[] flags = flagPositions is { } flag
            ? [CreateFlag(isTeamA: true, flag.TeamA, flag.TeamB), CreateFlag(isTeamA: false, flag.TeamB, flag.TeamA)]
            : [];
        Node[] bases = basePositions is { } home
            ? [CreateBase(isTeamA: true, home.TeamA, home.TeamB), CreateBase(isTeamA: false, home.TeamB, home.TeamA)]
            : [];
        var node = new Node("CtfManager")
        {
            new CtfManager
            {
                Flags = [.. flags.Select(static node => node.Get<CtfFlag>()!)],
                Bases = [.. bases.Select(static node => node.Get<CtbBase>()!)],
            },
        };
        foreach (var child in flags.Concat(bases)) node.Add(child);
        return node;
    }

    private static Node CreateFlag(bool isTeamA, Vector3 position, Vector3 enemyPosition)
    {
        var material = new Material(MaterialKind.Solid, Color.White);
        var pole = new Node("Flag")
        {
            new Model { Mesh = FlagMeshes.Pole, Materials = { material }, CastsShadow = true },
            new Node("Cloth")
            {
                new Model { Mesh = FlagMeshes.Cloth, Materials = { material }, CastsShadow = true },
                new Animator(autoPlay: true) { new Animation(2.6f, AnimateCloth, Loops: true) },
            },
        };
        return new("Portal", position: position, rotation: GetAnglesTowards(position, enemyPosition))
        {
            new CtfFlag { IsTeamA = isTeamA, Radius = FlagMeshes.FlagRadius, TeamMaterial = material, Flag = pole },
            new Model { Mesh = FlagMeshes.FlagStand, Materials = { material } },
            pole,
        };
    }

    private static Node CreateBase(bool isTeamA, Vector3 position, Vector3 enemyPosition)
    {
        var material = new Material(MaterialKind.Solid, Color.White);
        return new("Base", position: position, rotation: GetAnglesTowards(position, enemyPosition))
        {
            new CtbBase { IsTeamA = isTeamA, Radius = FlagMeshes.BaseRadius, TeamMaterial = material },
            new Collider { Shape = ColliderShape.Box(1.2f, 9, 1.2f) with { DrawnMesh = FlagMeshes.Mast }, Centre = new(0, 4.5f, 0) },
            new Model { Mesh = FlagMeshes.BasePlate, Materials = { material }, CastsShadow = true },
            new Node("Mast") { new Model { Mesh = FlagMeshes.Mast, CastsShadow = true, BecomesSeeThrough = true } },
        };
    }

    private static Vector3 GetAnglesTowards(Vector3 start, Vector3 end) =>
        new(0, float.RadiansToDegrees(MathF.Atan2(end.X - start.X, end.Z - start.Z)), 0);

    private static void AnimateCloth(Node cloth, float progress)
    {
        var swing = MathF.Sin(progress * MathF.Tau);
        cloth.LocalAngles = new(0, 14 * swing, 3 * swing);
    }
}
