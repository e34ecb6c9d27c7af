namespace Fenwaith.Content;

/// <summary>The hangar's walls, its gate to the evening, and the floor.</summary>
internal static class Hall
{
    private static readonly Lazy<Mesh> _shape = new(MakeHall), _floor = new(MakeFloor);

    public static Node Build() => new("Hall")
    {
        new Node("Walls") { new Model { Mesh = _shape.Value, Materials = { new Material(MaterialKind.Solid, Color.White) } } },
        // Sheer, so that what is below it looks like a mirror image.
        new Node("Floor") { new Model { Mesh = _floor.Value, Materials = { new Material(MaterialKind.Veil, Color.White.Fade(0.82f)) } } },
        new Node("Ground", at: new(0, Stands.Height - 0.5f, 0)) { new Collider { Form = Form.Box(80, 1, 80) } }, // shadows lie on it
    };

    private static Mesh MakeFloor()
    {
        Color near = 0x3A4560, far = 0x222B40;
        var floor = new MeshBuilder();
        for (var i = 0; i < 8; i++)
            for (var k = 0; k < 8; k++)
            {
                floor.Shine(near.Mix(far, Math.Clamp((new Vector2(i - 3.5f, k - 2.5f).Length() - 0.5f) / 4, 0, 1)), 1);
                floor.Quad(new(i * 7 - 28, 0, k * 7 - 18), new(i * 7 - 21, 0, k * 7 - 18), new(i * 7 - 21, 0, k * 7 - 11), new(i * 7 - 28, 0, k * 7 - 11));
            }
        floor.BothSides(() => floor.Shine(0x9C7A34, 1).Quad(new(6.2f, 0.01f, -14), new(6.4f, 0.01f, -14), new(6.4f, 0.01f, 33), new(6.2f, 0.01f, 33)));
        return floor.ToMesh();
    }

    private static Mesh MakeHall()
    {
        const float width = 24, back = 34, front = -14, top = 13;
        Color wall = 0x47536B, rib = 0x343E53;
        var m = new MeshBuilder();
        m.Use(wall);
        m.Quad(new(-width, 0, back), new(width, 0, back), new(width, top, back), new(-width, top, back));
        m.Quad(new(width, 0, front), new(-width, 0, front), new(-width, top, front), new(width, top, front)); // the showroom's camera sees it
        m.BothSides(() =>
        {
            m.Use(wall.Shade(0.9f));
            m.Quad(new(width, 0, back), new(width, 0, front), new(width, top, front), new(width, top, back));
            for (var i = 0; i < 6; i++) // ribs with a strip of light
            {
                var z = 32 - i * 7.5f;
                m.Use(rib);
                m.Box(new(width - 0.5f, top / 2, z), new(1.1f, top, 1.1f), 0.1f);
                m.Shine(0x9FC6FF, 0.85f);
                m.Box(new(width - 1.1f, 4.4f, z), new(0.08f, 5.2f, 0.24f));
                m.Use(rib.Shade(0.8f));
                m.Box(new(width / 2, top - 0.4f, z), new(width, 0.7f, 0.6f));
            }
            m.Use(0x5A6784); // crates and drums along the walls
            m.Box(new(21, 1.5f, 17), new(2, 3, 5.6f), 0.08f);
            m.Use(0xC9783F);
            m.Box(new(19.4f, 0.7f, 6.5f), new(1.5f, 1.4f, 1.9f), 0.08f);
            m.Use(0x3F8F93);
            m.Box(new(20.2f, 1.9f, 6.9f), new(1.1f, 1, 1.3f), 0.08f);
            m.Box(new(20.9f, 0.7f, 4.4f), new(1.3f, 1.4f, 1.4f), 0.08f);
        });
        const int bands = 16; // the gate at the far end is half up: evening light comes in
        for (var i = 0; i < bands; i++)
        {
            var (at, low, high) = ((i + 0.5f) / bands, 5.6f + 3.8f * i / bands, 5.6f + 3.8f * (i + 1) / bands);
            m.Shine(at < 0.45f ? ((Color)0xFFE0B0).Mix(0xF6B48C, at / 0.45f) : ((Color)0xF6B48C).Mix(0x8E8DB8, (at - 0.45f) / 0.55f), 0.85f);
            m.Quad(new(-15, low, back - 0.05f), new(15, low, back - 0.05f), new(15, high, back - 0.05f), new(-15, high, back - 0.05f));
        }
        m.Shine(0xC98A78, 0.7f); // hills outside
        for (var i = 0; i < 7; i++)
        {
            var (x, height) = (-13 + i * 4.2f, 0.5f + 0.9f * Noise.At(i, 3));
            m.Quad(new(x - 2.6f, 5.5f, back - 0.08f), new(x + 2.4f, 5.5f, back - 0.08f), new(x + 1.3f, 5.6f + height, back - 0.08f), new(x - 1.5f, 5.6f + height, back - 0.08f));
        }
        m.Use(0x55627D);
        for (var i = 0; i < 6; i++) m.Box(new(-12.5f + i * 5, 2.8f, back - 0.3f), new(4.7f, 5.6f, 0.5f), 0.12f);
        m.Use(0x39445C);
        m.Box(new(0, 9.7f, back - 0.4f), new(31, 0.7f, 0.8f), 0.1f);
        m.BothSides(() => m.Box(new(15.4f, 5, back - 0.4f), new(0.8f, 10, 0.8f), 0.1f));
        m.Use(0xFFB938, 1);
        for (var i = 0; i < 12; i++) m.Box(new(-13.8f + i * 2.5f, 0.35f, back - 0.7f), new(1.2f, 0.5f, 0.1f));
        Occlusion.Bake(m.Corners, 3, hasGround: true, 0.8f);
        return m.ToMesh();
    }
}
