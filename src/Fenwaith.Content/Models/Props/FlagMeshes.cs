namespace Fenwaith.Content;

/// <summary>The meshes of flags and bases. Lamps and cloth get their colour from the material.</summary>
internal static class FlagMeshes
{
    /// <summary>Metres from a flag within which players can take it. A ring of lamps shows it.</summary>
    public const float FlagRadius = 8;

    /// <summary>Metres from the mast of a base within which players capture it. A ring of lamps shows it.</summary>
    public const float BaseRadius = 18;

    private const float PoleHeight = 7.4f, MastHeight = 9.6f;

    private static readonly Color _lightMetal = 0xC9CED6;

    private static readonly Lazy<Mesh> _flagStand = Create(AddFlagStand), _pole = Create(AddPole), _cloth = Create(AddCloth);
    private static readonly Lazy<Mesh> _basePlate = Create(AddBasePlate), _mast = Create(AddMast);

    public static Mesh FlagStand => _flagStand.Value;
    public static Mesh Pole => _pole.Value;
    public static Mesh Cloth => _cloth.Value;

    /// <summary>The plate of a base with all lamps, because only this mesh has the team's colour.</summary>
    public static Mesh BasePlate => _basePlate.Value;
    public static Mesh Mast => _mast.Value;

    private static Lazy<Mesh> Create(Action<MeshBuilder> build) => new(() =>
    {
        var mesh = new MeshBuilder();
        build(mesh);
        return mesh.ToMesh();
    });

    private static void AddFlagStand(MeshBuilder mesh)
    {
        AddPlate(mesh, footRadius: 3.1f, bevelBottom: new(0.14f, Radius: 3), top: new(0.2f, Radius: 2.8f));
        AddLightRing(mesh, innerRadius: 2, outerRadius: 2.5f, bottom: 0.1f, top: 0.36f);
        AddLamps(mesh, FlagRadius, count: 12);
    }

    private static void AddBasePlate(MeshBuilder mesh)
    {
        AddPlate(mesh, footRadius: 4.4f, bevelBottom: new(0.2f, Radius: 4.2f), top: new(0.28f, Radius: 3.9f));
        AddLightRing(mesh, innerRadius: 3, outerRadius: 3.6f, bottom: 0.15f, top: 0.44f);
        // the lamps on the mast
        mesh.UseTintedGlow().AddLathe(new(0, 7.2f, 0), Vector3.UnitY, sideCount: 10,
            new Ring(Distance: 0, Radius: 0.42f), new(0.3f, 0.62f), new(0.9f, 0.62f), new(1.2f, 0.4f));
        mesh.UseTintedGlow().AddBall(new(0, MastHeight + 0.2f, 0), new(0.28f));
        AddLamps(mesh, BaseRadius, count: 20);
    }

    private static void AddPlate(MeshBuilder mesh, float footRadius, Ring bevelBottom, Ring top) =>
        mesh.UsePaint(PropColors.Iron).AddLathe(default, Vector3.UnitY, sideCount: 16,
            new(Distance: -0.6f, footRadius), bevelBottom, top, top with { Radius = 0.01f });

    private static void AddLightRing(MeshBuilder mesh, float innerRadius, float outerRadius, float bottom, float top) =>
        mesh.UseTintedGlow().AddLathe(default, Vector3.UnitY, sideCount: 16,
            new Ring(bottom, outerRadius), new(top, outerRadius - 0.1f), new(top, innerRadius + 0.1f), new(bottom, innerRadius));

    private static void AddLamps(MeshBuilder mesh, float radius, int count)
    {
        for (var i = 0; i < count; i++)
            mesh.WithTransform(Matrix4x4.CreateTranslation(0, 0, radius) * Matrix4x4.CreateRotationY(i * MathF.Tau / count), () =>
            {
                // reaches into the ground, so that no gap shows on slopes
                mesh.UsePaint(PropColors.Iron).AddBox(new(0, -0.2f, 0), new(1.5f, 0.9f, 0.7f), bevel: 0.1f, taper: 0.8f);
                mesh.UseTintedGlow().AddBox(new(0, 0.26f, 0), new(1.1f, 0.1f, 0.3f));
            });
    }

    private static void AddPole(MeshBuilder mesh)
    {
        mesh.UsePaint(_lightMetal)
            .AddLathe(default, Vector3.UnitY, sideCount: 6, new Ring(0, 0.14f), new(PoleHeight, 0.08f), new(PoleHeight, 0.01f));
        mesh.UseTintedGlow().AddBall(new(0, PoleHeight + 0.1f, 0), new(0.2f));
    }

    private static void AddCloth(MeshBuilder mesh)
    {
        const int foldCount = 8;
        const float foldWidth = 0.46f, top = 7.2f, bottom = 4.9f;
        mesh.UseTintedGlow(glow: 0.35f);
        for (var i = 0; i < foldCount; i++)
        {
            mesh.AddQuad(GetLowerPoint(i), GetLowerPoint(i + 1), GetUpperPoint(i + 1), GetUpperPoint(i));
            mesh.AddQuad(GetUpperPoint(i), GetUpperPoint(i + 1), GetLowerPoint(i + 1), GetLowerPoint(i)); // the back of the cloth
        }

        static Vector3 GetUpperPoint(int i) => GetPoint(i, top - 0.05f * i);
        // the free end of the cloth is cut off at an angle
        static Vector3 GetLowerPoint(int i) => GetPoint(i, bottom + (i == foldCount ? 0.9f : 0.05f * i));
        // the further from the pole, the more the cloth waves
        static Vector3 GetPoint(int i, float height) => new(0.08f + i * foldWidth, height, 0.3f * MathF.Sin(i * 1.25f) * i / foldCount);
    }

    private static void AddMast(MeshBuilder mesh)
    {
        mesh.UsePaint(_lightMetal).AddLathe(default, Vector3.UnitY, sideCount: 6,
            new Ring(0.2f, 0.5f), new(7, 0.3f), new(MastHeight, 0.1f), new(MastHeight, 0.01f));
        for (var i = 0; i < 3; i++) mesh.WithTransform(Matrix4x4.CreateRotationY(i * MathF.Tau / 3), AddLeg);

        // a leg leads from the mast down to the ground
        void AddLeg() => mesh.UsePaint(PropColors.Iron).AddLathe(new(0, 6, 0), new(0, -0.905f, 0.425f), sideCount: 5,
            new Ring(0, 0.16f), new(6.5f, 0.2f), new(6.5f, 0.01f));
    }
}
