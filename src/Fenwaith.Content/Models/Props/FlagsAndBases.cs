namespace Fenwaith.Content;

/// <summary>Builds the flags and bases of both teams, in the colours of the player's team and the enemy's.</summary>
internal static class FlagsAndBases
{
    private const float FlagRadius = 8, BaseRadius = 18;

    private static readonly Color _metal = 0x474C55, _pale = 0xC9CED6;
    private static readonly Lazy<Mesh> _flagStand = new(static () => Make(FlagStand));
    private static readonly Lazy<Mesh> _pole = new(static () => Make(Pole));
    private static readonly Lazy<Mesh> _cloth = new(static () => Make(Cloth));
    private static readonly Lazy<Mesh> _base = new(static () => Make(Base));
    private static readonly Lazy<Mesh> _mast = new(static () => Make(Mast));

    /// <summary>Creates the flags and bases of a map, and their manager, which every map needs even without flags and bases.</summary>
    public static Node Build((Vector3 SideA, Vector3 SideB)? flags, (Vector3 SideA, Vector3 SideB)? bases)
    {
        CtfFlag[] standing = flags is var (flagA, flagB)
            ? [Flag(isTeamA: true, flagA, flagB), Flag(isTeamA: false, flagB, flagA)]
            : [];
        CtbBase[] built = bases is var (baseA, baseB)
            ? [CreateBase(isTeamA: true, baseA, baseB), CreateBase(isTeamA: false, baseB, baseA)]
            : [];
        var node = new Node("CtfManager") { new CtfManager { Flags = [.. standing], Bases = [.. built] } };
        foreach (var flag in standing) node.Add(flag.Node);
        foreach (var place in built) node.Add(place.Node);
        return node;
    }

    private static CtfFlag Flag(bool isTeamA, Vector3 at, Vector3 enemy)
    {
        var paint = new Material(MaterialKind.Solid, Color.White);
        var wind = new Animator(playsAtOnce: true) { { "", new Animation(2.6f, Wave, Loops: true) } };
        var cloth =
            new Node("Cloth") { new Model { Mesh = _cloth.Value, Materials = { paint }, CastsShadow = true }, wind };
        var pole = new Node("Flag") { new Model { Mesh = _pole.Value, Materials = { paint }, CastsShadow = true }, cloth };
        var flag = new CtfFlag { IsTeamA = isTeamA, Radius = FlagRadius, TeamMaterial = paint, Flag = pole };
        _ = new Node("Portal", at: at, turn: GetAnglesTowards(at, enemy))
        {
            flag,
            new Model { Mesh = _flagStand.Value, Materials = { paint } },
            pole,
        };
        return flag;
    }

    private static CtbBase CreateBase(bool isTeamA, Vector3 at, Vector3 enemy)
    {
        var paint = new Material(MaterialKind.Solid, Color.White);
        var place = new CtbBase { IsTeamA = isTeamA, Radius = BaseRadius, TeamMaterial = paint };
        _ = new Node("Base", at: at, turn: GetAnglesTowards(at, enemy))
        {
            place,
            new Collider { Shape = ColliderShape.Box(1.2f, 9, 1.2f) with { DrawnMesh = _mast.Value }, Centre = new(0, 4.5f, 0) },
            new Model { Mesh = _base.Value, Materials = { paint }, CastsShadow = true },
            new Node("Mast") { new Model { Mesh = _mast.Value, CastsShadow = true, BecomesSeeThrough = true } },
        };
        return place;
    }

    private static Vector3 GetAnglesTowards(Vector3 from, Vector3 to) =>
        new(0, float.RadiansToDegrees(MathF.Atan2(to.X - from.X, to.Z - from.Z)), 0);

    private static void Wave(Node cloth, float at)
    {
        var (sine, _) = MathF.SinCos(at * MathF.Tau);
        cloth.LocalAngles = new(0, 14 * sine, 3 * sine);
    }

    private static Mesh Make(Action<MeshBuilder> build)
    {
        var mesh = new MeshBuilder();
        build(mesh);
        return mesh.ToMesh();
    }

    /// <summary>
    /// Adds the stand of a flag, which is too flat to affect wheels. A ring of lamps shows the area in which players have to stay.
    /// </summary>
    private static void FlagStand(MeshBuilder m)
    {
        m.Use(_metal).Lathe(default, Vector3.UnitY, 16,
            new Vector2(-0.6f, 3.1f), new(0.14f, 3), new(0.2f, 2.8f), new(0.2f, 0.01f));
        m.UseTintedGlow().Lathe(default, Vector3.UnitY, 16,
            new Vector2(0.1f, 2.5f), new(0.36f, 2.4f), new(0.36f, 2.1f), new(0.1f, 2));
        Lamps(m, FlagRadius, 12);
    }

    private static void Lamps(MeshBuilder m, float radius, int count)
    {
        for (var i = 0; i < count; i++)
            m.At(Matrix4x4.CreateTranslation(0, 0, radius) * Matrix4x4.CreateRotationY(i * MathF.Tau / count), () =>
            {
                m.Use(_metal).Box(new(0, -0.2f, 0), new(1.5f, 0.9f, 0.7f), 0.1f, 0.8f); // deep enough for sloping ground
                m.UseTintedGlow().Box(new(0, 0.26f, 0), new(1.1f, 0.1f, 0.3f));
            });
    }

    private static void Pole(MeshBuilder m)
    {
        m.Use(_pale).Lathe(default, Vector3.UnitY, 6, new Vector2(0, 0.14f), new(7.4f, 0.08f), new(7.4f, 0.01f));
        m.UseTintedGlow().Ball(new(0, 7.5f, 0), new(0.2f));
    }

    /// <summary>Adds the cloth of a flag, which hangs in folds to the right of the pole.</summary>
    private static void Cloth(MeshBuilder m)
    {
        const int folds = 8;
        const float width = 0.46f, top = 7.2f, bottom = 4.9f;
        m.Use(Color.White, 1);
        m.IsTinted = true;
        m.Glow = 0.35f;
        for (var i = 0; i < folds; i++)
        {
            m.Quad(Lower(i), Lower(i + 1), Upper(i + 1), Upper(i));
            m.Quad(Upper(i), Upper(i + 1), Lower(i + 1), Lower(i));
        }

        static Vector3 Upper(int i) => At(i, top - 0.05f * i);
        // the free end of the cloth is cut off at an angle
        static Vector3 Lower(int i) => At(i, bottom + (i == folds ? 0.9f : 0.05f * i));
        static Vector3 At(int i, float height) => new(0.08f + i * width, height, 0.3f * MathF.Sin(i * 1.25f) * i / folds);
    }

    /// <summary>
    /// Adds the plate around the foot of a base's mast, a wide ring of lamps around it, and the lamps at the top of the mast.
    /// </summary>
    private static void Base(MeshBuilder m)
    {
        m.Use(_metal).Lathe(default, Vector3.UnitY, 16,
            new Vector2(-0.6f, 4.4f), new(0.2f, 4.2f), new(0.28f, 3.9f), new(0.28f, 0.01f));
        m.UseTintedGlow().Lathe(default, Vector3.UnitY, 16,
            new Vector2(0.15f, 3.6f), new(0.44f, 3.5f), new(0.44f, 3.1f), new(0.15f, 3));
        m.UseTintedGlow().Lathe(new(0, 7.2f, 0), Vector3.UnitY, 10,
            new Vector2(0, 0.42f), new(0.3f, 0.62f), new(0.9f, 0.62f), new(1.2f, 0.4f));
        m.UseTintedGlow().Ball(new(0, 9.8f, 0), new(0.28f));
        Lamps(m, BaseRadius, 20);
    }

    /// <summary>Adds the mast of a base, on three legs.</summary>
    private static void Mast(MeshBuilder m)
    {
        m.Use(_pale).Lathe(default, Vector3.UnitY, 6,
            new Vector2(0.2f, 0.5f), new(7, 0.3f), new(9.6f, 0.1f), new(9.6f, 0.01f));
        for (var i = 0; i < 3; i++) m.At(Matrix4x4.CreateRotationY(i * MathF.Tau / 3), Leg);

        void Leg() => m.Use(_metal).Lathe(new(0, 6, 0), new(0, -0.905f, 0.425f), 5,
            new Vector2(0, 0.16f), new(6.5f, 0.2f), new(6.5f, 0.01f));
    }
}
