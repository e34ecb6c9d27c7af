namespace Fenwaith.Content;

/// <summary>Props that move by themselves and give a map its character.</summary>
public static class MovingProps
{
    private static readonly Color _woodColor = 0x7A5A3C, _bronzeColor = 0xC08A3E;

    /// <summary>The point from which the bell hangs.</summary>
    private static readonly Vector3 _beamPosition = new(0, 3.85f, 0);

    private static readonly Lazy<Mesh> _frameMesh = new(static () => Breakables.BuildMesh(AddBellFrame));
    private static readonly Lazy<Mesh> _bellMesh = new(static () => Breakables.BuildMesh(AddBell));

    /// <summary>The bell at rest in its frame. Shells collide with this mesh.</summary>
    private static readonly Lazy<Mesh> _hangingBellMesh = new(static () => Breakables.BuildMesh(static m =>
    {
        AddBellFrame(m);
        m.WithTransform(Matrix4x4.CreateTranslation(_beamPosition), () => AddBell(m));
    }));

    private static readonly Lazy<Mesh>[] _faceMeshes =
        [.. Enumerable.Range(0, 4).Select(static i => new Lazy<Mesh>(() => Breakables.BuildMesh(m => Ruins.AddTotemFace(m, i))))];

    private static void AddBellFrame(MeshBuilder mesh)
    {
        const float beamHeight = 4, postWidth = 0.32f;
        mesh.UsePaint(_woodColor);
        foreach (var side in new[] { -1, 1 }) mesh.AddBox(new(side * 1.3f, 1.9f, 0), new(postWidth, 4.6f, postWidth), 0.04f);
        mesh.AddBox(new(0, beamHeight, 0), new(3.4f, 0.34f, 0.4f), 0.05f);
        mesh.UsePaint(_woodColor.Shade(0.8f)).AddBox(new(0, beamHeight + 0.35f, 0), new(3.8f, 0.3f, 1.5f), 0.08f, 0.7f); // roof
    }

    /// <summary>Adds a bell that hangs from the origin.</summary>
    private static void AddBell(MeshBuilder mesh)
    {
        const float height = 1.5f;
        mesh.UsePaint(_bronzeColor).AddLathe(new(0, -height, 0), Vector3.UnitY, 12,
            new Vector2(0, 0.82f), new(0.16f, 0.74f), new(0.7f, 0.5f), new(1.15f, 0.42f), new(1.32f, 0.2f), new(height, 0.08f));
        mesh.UsePaint(PropColors.Iron).AddBall(new(0, -height - 0.1f, 0), new(0.17f)); // clapper
    }

    /// <summary>Builds a bell under a small roof.</summary>
    public static Node BuildBell()
    {
        const float colliderHeight = 4.4f;
        var bell = new Node("Bell", position: _beamPosition) { CreateModel(_bellMesh.Value) };
        return new("BellFrame")
        {
            CreateModel(_frameMesh.Value),
            new Collider
            {
                Shape = ColliderShape.Box(3, colliderHeight, 0.5f) with { DrawnMesh = _hangingBellMesh.Value },
                Centre = Vector3.UnitY * (colliderHeight / 2),
            },
            bell,
            new Speaker { Reach = 110, Volume = 0.35f },
            new ChurchBell { Bell = bell },
            new BlobShadow { Radius = 1.6f },
        };
    }

    /// <summary>Builds a totem of carved faces, which turn to another side now and then.</summary>
    public static Node BuildTotem()
    {
        const float blockHeight = 1.7f;
        Node[] blocks = [.. Enumerable.Range(0, _faceMeshes.Length).Select(BuildBlock)];
        var totem = new Node("Totem")
        {
            new Collider { Shape = ColliderShape.Box(2.2f, 7.4f, 2.2f), Centre = Vector3.UnitY * 3.6f },
            new BlobShadow { Radius = 2 },
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/Grind"), Reach = 70, Volume = 0.5f },
            new PillarRotator { Blocks = blocks },
        };
        foreach (var block in blocks) totem.Add(block);
        return totem;

        static Node BuildBlock(int i) => new($"Block{i}", position: new(0, 0.5f + i * blockHeight, 0), rotation: new(0, i * 90, 0))
        {
            CreateModel(_faceMeshes[i].Value),
        };
    }

    /// <summary>Builds an abandoned bunker whose gun still fires over the battlefield.</summary>
    public static Node BuildBunker(Color wallColor, Color roofColor)
    {
        const float width = 7.6f, height = 4, length = 6, gunPitch = 14;
        var houseMesh = Breakables.BuildMesh(AddHouse);
        var muzzle = new Node("Muzzle", position: new(0, 0, 3.4f));
        var recoilAnimator = new Animator { { "", new(0.9f, AnimateRecoil) } };
        var barrel = new Node("Barrel") { CreateModel(BuildBunkerBarrel()), muzzle, recoilAnimator };
        return new("Bunker")
        {
            CreateModel(houseMesh),
            CreateModel(Breakables.BuildMesh(AddFittings)),
            new Collider
            {
                Shape = ColliderShape.Box(width, height, length) with { DrawnMesh = houseMesh },
                Centre = Vector3.UnitY * (height / 2),
            },
            new BlobShadow { Radius = 5 },
            new Node("Mount", position: new(0, 2.4f, 2.4f), rotation: new(-gunPitch, 0, 0)) { barrel },
            new BunkerController
            {
                jointGunBarrel = muzzle,
                gunRecoilAnim = recoilAnimator,
                gunShotAudioClip = Library.Find<Sound>("SOUNDS/ShotLarge"),
            },
        };

        void AddHouse(MeshBuilder mesh)
        {
            mesh.UsePaint(wallColor).AddBox(new(0, 1.4f, 0), new(width, 3.8f, length), 0.4f, 0.88f);
            mesh.UsePaint(roofColor).AddBox(new(0, 3.6f, 0), new(7.4f, 0.8f, 5.8f), 0.25f, 0.9f);
            mesh.UsePaint(0x23242A).AddBox(new(0, 2.3f, 2.65f), new(3.2f, 0.9f, 0.5f)); // the opening for the gun
        }

        // adds a door at the back and vents all around
        void AddFittings(MeshBuilder mesh)
        {
            const float footHeight = -0.5f;
            mesh.AddToWall(180, length / 2, () =>
            {
                mesh.AddDoor(0, 0.5f, PropColors.Iron, roofColor);
                mesh.AddVent(2.2f, 2.6f, 1.2f, 0.7f, PropColors.Iron);
            }, footHeight, lean: 0.095f);
            foreach (var degrees in new[] { 90, 270 })
                mesh.AddToWall(degrees, width / 2, () => mesh.AddVent(0, 2.8f, 1.4f, 0.5f, PropColors.Iron), footHeight, lean: 0.12f);
        }

        static void AnimateRecoil(Node barrel, float progress) =>
            barrel.LocalPosition = new(0, 0, -0.8f * MathF.Exp(-progress * 5) * MathF.Min(progress * 20, 1));
    }

    private static Mesh BuildBunkerBarrel()
    {
        var mesh = new MeshBuilder();
        mesh.UsePaint(PropColors.Iron).AddLathe(new(0, 0, -0.6f), Vector3.UnitZ, 10,
            new Vector2(0, 0.3f), new(1.6f, 0.28f), new(1.7f, 0.2f), new(3.6f, 0.18f), new(3.65f, 0.28f), new(4, 0.28f), new(4, 0.01f));
        return mesh.ToMesh();
    }

    private static Model CreateModel(Mesh mesh) =>
        new() { Mesh = mesh, Materials = { new Material(MaterialKind.Solid, Color.White) }, BecomesSeeThrough = true };
}
