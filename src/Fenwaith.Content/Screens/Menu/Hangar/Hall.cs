namespace Fenwaith.Content;

/// <summary>The hangar's walls, its gate to the evening, and the floor.</summary>
internal static class Hall
{
    private const float Width = 24, Back = 34, Front = -14, Top = 13;

    private static readonly Color _wall = 0x47536B, _rib = 0x343E53;
    private static readonly Lazy<Mesh> _shape = new(MakeHall), _floor = new(MakeFloor);

    public static Node Build() => new("Hall")
    {
        new Node("Walls") { new Model { Mesh = _shape.Value, Materials = { new Material(MaterialKind.Solid, Color.White) } } },
        // Sheer, so that what is below it looks like a mirror image.
        new Node("Floor") { new Model { Mesh = _floor.Value, Materials = { new Material(MaterialKind.Veil, Color.White.Fade(0.82f)) } } },
        // Shadows lie on it.
        new Node("Ground", at: new(0, Stands.Height - 0.5f, 0)) { new Collider { Form = Form.Box(80, 1, 80) } },
    };

    private static Mesh MakeFloor()
    {
        Color near = 0x3A4560, far = 0x222B40;
        var floor = new MeshBuilder();
        for (var i = 0; i < 8; i++)
            for (var k = 0; k < 8; k++)
            {
                var fromMiddle = new Vector2(i - 3.5f, k - 2.5f).Length();
                floor.Shine(near.Mix(far, Math.Clamp((fromMiddle - 0.5f) / 4, 0, 1)), 1);
                float left = i * 7 - 28, front = k * 7 - 18;
                floor.Quad(new(left, 0, front), new(left + 7, 0, front), new(left + 7, 0, front + 7), new(left, 0, front + 7));
            }
        floor.BothSides(() => // a line beside the way to the gate
        {
            floor.Shine(0x9C7A34, 1);
            floor.Quad(new(6.2f, 0.01f, -14), new(6.4f, 0.01f, -14), new(6.4f, 0.01f, 33), new(6.2f, 0.01f, 33));
        });
        return floor.ToMesh();
    }

    private static Mesh MakeHall()
    {
        var hall = new MeshBuilder();
        hall.Use(_wall);
        hall.Quad(new(-Width, 0, Back), new(Width, 0, Back), new(Width, Top, Back), new(-Width, Top, Back));
        // The showroom's camera sees this one.
        hall.Quad(new(Width, 0, Front), new(-Width, 0, Front), new(-Width, Top, Front), new(Width, Top, Front));
        hall.BothSides(() =>
        {
            AddSide(hall);
            AddCrates(hall);
        });
        AddEvening(hall);
        AddGate(hall);
        Occlusion.Bake(hall.Corners, 3, hasGround: true, 0.8f);
        return hall.ToMesh();
    }

    /// <summary>A wall, and ribs with a strip of light.</summary>
    private static void AddSide(MeshBuilder hall)
    {
        hall.Use(_wall.Shade(0.9f));
        hall.Quad(new(Width, 0, Back), new(Width, 0, Front), new(Width, Top, Front), new(Width, Top, Back));
        for (var i = 0; i < 6; i++)
        {
            var z = 32 - i * 7.5f;
            hall.Use(_rib);
            hall.Box(new(Width - 0.5f, Top / 2, z), new(1.1f, Top, 1.1f), 0.1f);
            hall.Shine(0x9FC6FF, 0.85f);
            hall.Box(new(Width - 1.1f, 4.4f, z), new(0.08f, 5.2f, 0.24f));
            hall.Use(_rib.Shade(0.8f));
            hall.Box(new(Width / 2, Top - 0.4f, z), new(Width, 0.7f, 0.6f));
        }
    }

    /// <summary>Crates and drums along the walls.</summary>
    private static void AddCrates(MeshBuilder hall)
    {
        hall.Use(0x5A6784);
        hall.Box(new(21, 1.5f, 17), new(2, 3, 5.6f), 0.08f);
        hall.Use(0xC9783F);
        hall.Box(new(19.4f, 0.7f, 6.5f), new(1.5f, 1.4f, 1.9f), 0.08f);
        hall.Use(0x3F8F93);
        hall.Box(new(20.2f, 1.9f, 6.9f), new(1.1f, 1, 1.3f), 0.08f);
        hall.Box(new(20.9f, 0.7f, 4.4f), new(1.3f, 1.4f, 1.4f), 0.08f);
    }

    /// <summary>The gate at the far end is half up: evening light comes in, and there are hills outside.</summary>
    private static void AddEvening(MeshBuilder hall)
    {
        const int bands = 16;
        Color low = 0xFFE0B0, middle = 0xF6B48C, high = 0x8E8DB8;
        for (var i = 0; i < bands; i++)
        {
            var share = (i + 0.5f) / bands;
            hall.Shine(share < 0.45f ? low.Mix(middle, share / 0.45f) : middle.Mix(high, (share - 0.45f) / 0.55f), 0.85f);
            var (from, to, z) = (5.6f + 3.8f * i / bands, 5.6f + 3.8f * (i + 1) / bands, Back - 0.05f);
            hall.Quad(new(-15, from, z), new(15, from, z), new(15, to, z), new(-15, to, z));
        }
        hall.Shine(0xC98A78, 0.7f);
        for (var i = 0; i < 7; i++)
        {
            var (x, top, z) = (-13 + i * 4.2f, 5.6f + (0.5f + 0.9f * Noise.At(i, 3)), Back - 0.08f);
            hall.Quad(new(x - 2.6f, 5.5f, z), new(x + 2.4f, 5.5f, z), new(x + 1.3f, top, z), new(x - 1.5f, top, z));
        }
    }

    private static void AddGate(MeshBuilder hall)
    {
        hall.Use(0x55627D);
        for (var i = 0; i < 6; i++) hall.Box(new(-12.5f + i * 5, 2.8f, Back - 0.3f), new(4.7f, 5.6f, 0.5f), 0.12f);
        hall.Use(0x39445C);
        hall.Box(new(0, 9.7f, Back - 0.4f), new(31, 0.7f, 0.8f), 0.1f);
        hall.BothSides(() => hall.Box(new(15.4f, 5, Back - 0.4f), new(0.8f, 10, 0.8f), 0.1f));
        hall.Use(0xFFB938, 1);
        for (var i = 0; i < 12; i++) hall.Box(new(-13.8f + i * 2.5f, 0.35f, Back - 0.7f), new(1.2f, 0.5f, 0.1f));
    }
}
