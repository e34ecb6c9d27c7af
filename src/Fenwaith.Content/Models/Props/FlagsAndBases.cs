namespace Fenwaith.Content;

/// <summary>Builds the flags and bases of both teams, in the colours of the player's team and the enemy's.</summary>
internal static class FlagsAndBases
{
    private const float FlagRadius = 8, BaseRadius = 18;

    private static readonly Color _lightMetal = 0xC9CED6;
    private static readonly Lazy<Mesh> _flagStandMesh = new(static () => BuildMesh(AddFlagStand));
    private static readonly Lazy<Mesh> _poleMesh = new(static () => BuildMesh(AddPole));
    private static readonly Lazy<Mesh> _clothMesh = new(static () => BuildMesh(AddCloth));
    private static readonly Lazy<Mesh> _baseMesh = new(static () => BuildMesh(AddBase));
    private static readonly Lazy<Mesh> _mastMesh = new(static () => BuildMesh(AddMast));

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
            new Node("Cloth") { new Model { Mesh = _clothMesh.Value, Materials = { material }, CastsShadow = true }, clothAnimator };
        var pole = new Node("Flag") { new Model { Mesh = _poleMesh.Value, Materials = { material }, CastsShadow = true }, cloth };
        var flag = new CtfFlag { IsTeamA = isTeamA, Radius = FlagRadius, TeamMaterial = material, Flag = pole };
        _ = new Node("Portal", position: position, rotation: GetAnglesTowards(position, enemyPosition))
        {
            flag,
            new Model { Mesh = _flagStandMesh.Value, Materials = { material } },
            pole,
        };
        return flag;
    }

    private static CtbBase CreateBase(bool isTeamA, Vector3 position, Vector3 enemyPosition)
    {
        var material = new Material(MaterialKind.Solid, Color.White);
        var ctfBase = new CtbBase { IsTeamA = isTeamA, Radius = BaseRadius, TeamMaterial = material };
        _ = new Node("Base", position: position, rotation: GetAnglesTowards(position, enemyPosition))
        {
            ctfBase,
            new Collider { Shape = ColliderShape.Box(1.2f, 9, 1.2f) with { DrawnMesh = _mastMesh.Value }, Centre = new(0, 4.5f, 0) },
            new Model { Mesh = _baseMesh.Value, Materials = { material }, CastsShadow = true },
            new Node("Mast") { new Model { Mesh = _mastMesh.Value, CastsShadow = true, BecomesSeeThrough = true } },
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

    private static Mesh BuildMesh(Action<MeshBuilder> build)
    {
        var mesh = new MeshBuilder();
        build(mesh);
        return mesh.ToMesh();
    }

    /// <summary>
    /// Adds the stand of a flag, which is too flat to affect wheels. A ring of lamps shows the area in which players have to stay.
    /// </summary>
    private static void AddFlagStand(MeshBuilder mesh)
    {
        mesh.UsePaint(PropColors.Iron).AddLathe(default, Vector3.UnitY, 16,
            new Vector2(-0.6f, 3.1f), new(0.14f, 3), new(0.2f, 2.8f), new(0.2f, 0.01f));
        mesh.UseTintedGlow().AddLathe(default, Vector3.UnitY, 16,
            new Vector2(0.1f, 2.5f), new(0.36f, 2.4f), new(0.36f, 2.1f), new(0.1f, 2));
        AddLamps(mesh, FlagRadius, 12);
    }

    private static void AddLamps(MeshBuilder mesh, float radius, int count)
    {
        for (var i = 0; i < count; i++)
            mesh.WithTransform(Matrix4x4.CreateTranslation(0, 0, radius) * Matrix4x4.CreateRotationY(i * MathF.Tau / count), () =>
            {
                // reaches into the ground, so that no gap shows on slopes
                mesh.UsePaint(PropColors.Iron).AddBox(new(0, -0.2f, 0), new(1.5f, 0.9f, 0.7f), 0.1f, 0.8f);
                mesh.UseTintedGlow().AddBox(new(0, 0.26f, 0), new(1.1f, 0.1f, 0.3f));
            });
    }

    private static void AddPole(MeshBuilder mesh)
    {
        mesh.UsePaint(_lightMetal).AddLathe(default, Vector3.UnitY, 6, new Vector2(0, 0.14f), new(7.4f, 0.08f), new(7.4f, 0.01f));
        mesh.UseTintedGlow().AddBall(new(0, 7.5f, 0), new(0.2f));
    }

    /// <summary>Adds the cloth of a flag, which hangs in folds to the right of the pole.</summary>
    private static void AddCloth(MeshBuilder mesh)
    {
        const int foldCount = 8;
        const float foldWidth = 0.46f, top = 7.2f, bottom = 4.9f;
        mesh.UsePaint(Color.White, 1);
        mesh.IsTinted = true;
        mesh.Glow = 0.35f;
        for (var i = 0; i < foldCount; i++)
        {
            mesh.AddQuad(GetLowerPoint(i), GetLowerPoint(i + 1), GetUpperPoint(i + 1), GetUpperPoint(i));
            mesh.AddQuad(GetUpperPoint(i), GetUpperPoint(i + 1), GetLowerPoint(i + 1), GetLowerPoint(i));
        }

        static Vector3 GetUpperPoint(int i) => GetPoint(i, top - 0.05f * i);
        // the free end of the cloth is cut off at an angle
        static Vector3 GetLowerPoint(int i) => GetPoint(i, bottom + (i == foldCount ? 0.9f : 0.05f * i));
        static Vector3 GetPoint(int i, float height) => new(0.08f + i * foldWidth, height, 0.3f * MathF.Sin(i * 1.25f) * i / foldCount);
    }

    /// <summary>
    /// Adds the plate around the foot of a base's mast, a wide ring of lamps around it, and the lamps at the top of the mast.
    /// </summary>
    private static void AddBase(MeshBuilder mesh)
    {
        mesh.UsePaint(PropColors.Iron).AddLathe(default, Vector3.UnitY, 16,
            new Vector2(-0.6f, 4.4f), new(0.2f, 4.2f), new(0.28f, 3.9f), new(0.28f, 0.01f));
        mesh.UseTintedGlow().AddLathe(default, Vector3.UnitY, 16,
            new Vector2(0.15f, 3.6f), new(0.44f, 3.5f), new(0.44f, 3.1f), new(0.15f, 3));
        mesh.UseTintedGlow().AddLathe(new(0, 7.2f, 0), Vector3.UnitY, 10,
            new Vector2(0, 0.42f), new(0.3f, 0.62f), new(0.9f, 0.62f), new(1.2f, 0.4f));
        mesh.UseTintedGlow().AddBall(new(0, 9.8f, 0), new(0.28f));
        AddLamps(mesh, BaseRadius, 20);
    }

    /// <summary>Adds the mast of a base, on three legs.</summary>
    private static void AddMast(MeshBuilder mesh)
    {
        mesh.UsePaint(_lightMetal).AddLathe(default, Vector3.UnitY, 6,
            new Vector2(0.2f, 0.5f), new(7, 0.3f), new(9.6f, 0.1f), new(9.6f, 0.01f));
        for (var i = 0; i < 3; i++) mesh.WithTransform(Matrix4x4.CreateRotationY(i * MathF.Tau / 3), AddLeg);

        void AddLeg() => mesh.UsePaint(PropColors.Iron).AddLathe(new(0, 6, 0), new(0, -0.905f, 0.425f), 5,
            new Vector2(0, 0.16f), new(6.5f, 0.2f), new(6.5f, 0.01f));
    }
}
