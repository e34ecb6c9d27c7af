namespace Fenwaith.Content;

/// <summary>Builds the flags and bases of both teams. They are white until the battle starts.</summary>
internal static class FlagsAndBases
{
    public static Node Build((Vector3 TeamA, Vector3 TeamB)? flagPositions, (Vector3 TeamA, Vector3 TeamB)? basePositions)
    {
        var flags = CreateForBothTeams(flagPositions, CreateFlag);
        var bases = CreateForBothTeams(basePositions, CreateBase);
        var manager = new CtfManager
        {
            Flags = [.. flags.Select(static flag => flag.Get<CtfFlag>()!)],
            Bases = [.. bases.Select(static teamBase => teamBase.Get<CtbBase>()!)],
        };
        return new Node("CtfManager") { manager }.WithChildren([.. flags, .. bases]);
    }

    private delegate Node TeamNodeFactory(bool isTeamA, Vector3 position, Vector3 enemyPosition);

    private static Node[] CreateForBothTeams((Vector3 TeamA, Vector3 TeamB)? positions, TeamNodeFactory create)
    {
        if (positions is not { } pair) return [];
        return [create(isTeamA: true, pair.TeamA, pair.TeamB), create(isTeamA: false, pair.TeamB, pair.TeamA)];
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
