namespace Fenwaith.Content;

/// <summary>Props that move by themselves and give a map its character.</summary>
public static class MovingProps
{
    private static readonly Color _wood = 0x7A5A3C, _bronze = 0xC08A3E, _iron = 0x474C55;

    private static readonly Vector3 _beam = new(0, 3.85f, 0);

    private static readonly Lazy<Mesh> _frame = new(static () => Breakables.Built(Frame));
    private static readonly Lazy<Mesh> _bell = new(static () => Breakables.Built(Cast));

    /// <summary>The bell at rest in its frame. Shells collide with this mesh.</summary>
    private static readonly Lazy<Mesh> _hungBell = new(static () => Breakables.Built(static m =>
    {
        Frame(m);
        m.At(Matrix4x4.CreateTranslation(_beam), () => Cast(m));
    }));

    private static void Frame(MeshBuilder m)
    {
        m.Use(_wood);
        foreach (var side in new[] { -1, 1 }) m.Box(new(side * 1.3f, 1.9f, 0), new(0.32f, 4.6f, 0.32f), 0.04f);
        m.Box(new(0, 4, 0), new(3.4f, 0.34f, 0.4f), 0.05f);
        m.Use(_wood.Shade(0.8f)).Box(new(0, 4.35f, 0), new(3.8f, 0.3f, 1.5f), 0.08f, 0.7f);
    }

    private static void Cast(MeshBuilder m)
    {
        m.Use(_bronze).Lathe(new(0, -1.5f, 0), Vector3.UnitY, 12,
            new Vector2(0, 0.82f), new(0.16f, 0.74f), new(0.7f, 0.5f), new(1.15f, 0.42f), new(1.32f, 0.2f), new(1.5f, 0.08f));
        m.Use(_iron).Ball(new(0, -1.6f, 0), new(0.17f));
    }

    /// <summary>Builds a bell under a small roof.</summary>
    public static Node Bell()
    {
        var bell = new Node("Bell", at: _beam) { Shown(_bell.Value) };
        return new("BellFrame")
        {
            Shown(_frame.Value),
            new Collider
            {
                Shape = ColliderShape.Box(3, 4.4f, 0.5f) with { DrawnMesh = _hungBell.Value },
                Centre = Vector3.UnitY * 2.2f,
            },
            bell,
            new Speaker { Reach = 110, Volume = 0.35f },
            new ChurchBell { Bell = bell },
            new BlobShadow { Radius = 1.6f },
        };
    }

    /// <summary>Builds a totem of carved faces, which turn to another side now and then.</summary>
    public static Node Totem()
    {
        const float high = 1.7f;
        Node[] blocks = [.. Enumerable.Range(0, 4).Select(Block)];
        var totem = new Node("Totem")
        {
            new Collider { Shape = ColliderShape.Box(2.2f, 7.4f, 2.2f), Centre = Vector3.UnitY * 3.6f },
            new BlobShadow { Radius = 2 },
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/Grind"), Reach = 70, Volume = 0.5f },
            new PillarRotator { Blocks = blocks },
        };
        foreach (var block in blocks) totem.Add(block);
        return totem;

        static Node Block(int i) => new($"Block{i}", at: new(0, 0.5f + i * high, 0), turn: new(0, i * 90, 0))
        {
            Shown(_faces[i].Value),
        };
    }

    private static readonly Lazy<Mesh>[] _faces =
        [.. Enumerable.Range(0, 4).Select(static i => new Lazy<Mesh>(() => Breakables.Built(m => Ruins.TotemFace(m, i))))];

    /// <summary>Builds an abandoned bunker whose gun still fires over the battlefield.</summary>
    public static Node Bunker(Color wall, Color roof)
    {
        const float up = 14;
        var house = Breakables.Built(m =>
        {
            m.Use(wall).Box(new(0, 1.4f, 0), new(7.6f, 3.8f, 6), 0.4f, 0.88f);
            m.Use(roof).Box(new(0, 3.6f, 0), new(7.4f, 0.8f, 5.8f), 0.25f, 0.9f);
            m.Use(0x23242A).Box(new(0, 2.3f, 2.65f), new(3.2f, 0.9f, 0.5f));
        });
        var fittings = Breakables.Built(m =>
        {
            m.OnWall(180, 3, () =>
            {
                m.Door(0, 0.5f, _iron, roof);
                m.Vent(2.2f, 2.6f, 1.2f, 0.7f, _iron);
            }, foot: -0.5f, lean: 0.095f);
            foreach (var side in new[] { 90, 270 })
                m.OnWall(side, 3.8f, () => m.Vent(0, 2.8f, 1.4f, 0.5f, _iron), foot: -0.5f, lean: 0.12f);
        });
        var tube = new MeshBuilder();
        tube.Use(_iron).Lathe(new(0, 0, -0.6f), Vector3.UnitZ, 10,
            new Vector2(0, 0.3f), new(1.6f, 0.28f), new(1.7f, 0.2f), new(3.6f, 0.18f), new(3.65f, 0.28f), new(4, 0.28f), new(4, 0.01f));
        var muzzle = new Node("Muzzle", at: new(0, 0, 3.4f));
        var recoil = new Animator { { "", new(0.9f, Kick) } };
        var barrel = new Node("Barrel") { Shown(tube.ToMesh()), muzzle, recoil };
        return new("Bunker")
        {
            Shown(house),
            Shown(fittings),
            new Collider { Shape = ColliderShape.Box(7.6f, 4, 6) with { DrawnMesh = house }, Centre = Vector3.UnitY * 2 },
            new BlobShadow { Radius = 5 },
            new Node("Mount", at: new(0, 2.4f, 2.4f), turn: new(-up, 0, 0)) { barrel },
            new BunkerController
            {
                jointGunBarrel = muzzle,
                gunRecoilAnim = recoil,
                gunShotAudioClip = Library.Find<Sound>("SOUNDS/ShotLarge"),
            },
        };

        static void Kick(Node barrel, float part) =>
            barrel.LocalPosition = new(0, 0, -0.8f * MathF.Exp(-part * 5) * MathF.Min(part * 20, 1));
    }

    private static Model Shown(Mesh mesh) =>
        new() { Mesh = mesh, Materials = { new Material(MaterialKind.Solid, Color.White) }, BecomesSeeThrough = true };
}
