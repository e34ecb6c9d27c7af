namespace Fenwaith.Content;

/// <summary>
/// Builds engines on a stand: V engines for vehicles on tracks and wheels, radial engines for robots, and turbines for flying vehicles.
/// </summary>
public sealed partial class VehicleBuilder
{
    private void Engine(int stage)
    {
        Action<int> build = _design.Kind switch
        {
            VehicleKind.Tracked or VehicleKind.Wheeled => VEngine,
            VehicleKind.Flying => Turbine,
            _ => RadialEngine,
        };
        build(stage);
    }

    /// <summary>Adds the stand of an engine: two skids with cross-pieces.</summary>
    private void Skids(float length, float apart = 0.5f)
    {
        _mesh.Use(Paints.Gunmetal);
        _mesh.BothSides(() => _mesh.Box(new(apart, 0.08f, 0), new(0.16f, 0.16f, length), 0.03f));
        foreach (var end in new[] { -1, 1 }) _mesh.Box(new(0, 0.16f, end * length * 0.32f), new(apart * 2, 0.14f, 0.2f));
    }

    /// <summary>Adds a V engine with four to ten cylinders. Larger ones also have a row of open intake funnels.</summary>
    private void VEngine(int stage)
    {
        const float step = 0.4f, lean = 0.62f, axle = 0.62f;
        var (pairs, length) = (stage + 1, (stage + 1) * step + 0.2f);
        Skids(length + 0.3f);
        Main();
        _mesh.Hull(new(-length / 2, 0.34f, 0.24f, 0.94f, 0.12f), new(length / 2, 0.34f, 0.24f, 0.94f, 0.12f));
        foreach (var side in new[] { -1, 1 })
            _mesh.At(Matrix4x4.CreateRotationZ(side * lean) * Matrix4x4.CreateTranslation(0, axle, 0), () =>
            {
                for (var i = 0; i < pairs; i++) Cylinder(new(0, 0.2f, Along(i)), Vector3.UnitY, 0.17f, 0.52f);
                UsePaint(stage >= 2 ? _paints.Accent : _paints.Light);
                _mesh.Box(new(0, 0.79f, 0), new(0.34f, 0.18f, length), 0.05f);
            });
        _mesh.BothSides(() => // exhausts
        {
            _mesh.Use(Paints.Gunmetal);
            for (var i = 0; i < pairs; i++)
                _mesh.Lathe(new(0.46f, 0.9f, Along(i)), new(1, -1, 0), 5, new Vector2(0, 0.07f), new(0.42f, 0.07f));
            _mesh.Use(stage == UpgradableItem.Stages ? Paints.Gold : Paints.Gunmetal.Shade(1.3f));
            _mesh.Lathe(new(0.76f, 0.6f, length / 2), -Vector3.UnitZ, 8,
                new Vector2(0, 0), new(0, 0.1f), new(length + 0.1f, 0.1f), new(length + 0.12f, 0.14f), new(length + 0.3f, 0.14f));
        });
        _mesh.Use(Paints.Gunmetal); // the gearbox behind the engine
        _mesh.Lathe(new(0, axle, -length / 2), -Vector3.UnitZ, 10, ring => ring == 0 ? _paints.Second : null,
            new(0, 0.36f), new(0.12f, 0.36f), new(0.12f, 0.2f), new(0.26f, 0.16f));
        Fan(new(0, axle + 0.02f, length / 2), 0.36f);
        if (stage >= 3) IntakeFunnels(stage, length);

        float Along(int pair) => (pair - (pairs - 1) / 2f) * step;
    }

    /// <summary>Adds a row of intake funnels on an airbox. Each stage has one more than the stage before it.</summary>
    private void IntakeFunnels(int stage, float length)
    {
        Second();
        _mesh.Box(new(0, 1.24f, -0.1f), new(0.34f, 0.4f, length * 0.6f), 0.05f);
        _mesh.Use(stage == UpgradableItem.Stages ? Paints.Gold : _paints.Light);
        for (var i = 0; i < stage - 1; i++)
        {
            var at = new Vector3(0, 1.42f, -0.1f + (i - (stage - 2) / 2f) * 0.4f);
            _mesh.Lathe(at, Vector3.UnitY, 8, static ring => ring >= 2 ? Paints.Gap : null,
                new(0, 0.12f), new(0.26f, 0.18f), new(0.26f, 0.13f), new(0.1f, 0.1f));
        }
    }

    /// <summary>Adds a cylinder with two cooling fins.</summary>
    private void Cylinder(Vector3 foot, Vector3 axis, float radius, float height)
    {
        var (core, fin) = (radius * 0.8f, radius * 1.1f);
        _mesh.Use(Paints.Gunmetal);
        _mesh.Lathe(foot, axis, 6, ring => ring is 2 or 6 ? Paints.Gunmetal.Shade(1.5f) : null,
            new(0, core), new(height * 0.22f, core),
            new(height * 0.22f, fin), new(height * 0.42f, fin),
            new(height * 0.42f, core), new(height * 0.62f, core),
            new(height * 0.62f, fin), new(height * 0.82f, fin),
            new(height * 0.82f, core), new(height, core));
    }

    private void Fan(Vector3 at, float radius)
    {
        _mesh.Use(Paints.Gap);
        _mesh.Lathe(at, Vector3.UnitZ, 12, ring => ring <= 1 ? _paints.Second : null,
            new(0, radius), new(0.18f, radius), new(0.18f, radius * 0.88f), new(0.06f, radius * 0.88f));
        Blades(at + new Vector3(0, 0, 0.13f), radius * 0.86f, 6);
        _mesh.Use(Paints.Gunmetal);
        _mesh.Lathe(at, Vector3.UnitZ, 8, new Vector2(0, radius * 0.26f), new(0.22f, radius * 0.22f));
    }

    private void Blades(Vector3 at, float radius, int count)
    {
        _mesh.Use(_paints.Light);
        for (var i = 0; i < count; i++)
            _mesh.At(Matrix4x4.CreateRotationZ(i * MathF.Tau / count) * Matrix4x4.CreateTranslation(at), () =>
                _mesh.Quad(
                    new(-radius * 0.05f, radius, 0.03f), new(radius * 1.9f / count, radius * 0.96f, -0.03f),
                    new(radius * 0.12f, radius * 0.34f, -0.03f), new(-radius * 0.05f, radius * 0.34f, 0.03f)));
    }

    /// <summary>
    /// Adds a radial engine with five, seven or nine cylinders around a drum. The last stage has two rows of seven, and a golden ring.
    /// </summary>
    private void RadialEngine(int stage)
    {
        const float axle = 1.1f, between = 0.46f;
        var (count, rows) = stage switch { 1 => (5, 1), 2 => (7, 1), 3 => (9, 1), _ => (7, 2) };
        var caps = stage switch { 1 => _paints.Second, 2 => _paints.Light, 3 => _paints.Accent, _ => Paints.Gold };
        var (radius, back) = (0.25f - 0.011f * count, -0.34f - between * (rows - 1));
        _mesh.At(Matrix4x4.CreateTranslation(0, 0, back / 2), () => Skids(1.1f - back));
        Second();
        _mesh.BothSides(() => _mesh.Slab(0.36f, 0.5f, 0.03f,
            new(back - 0.3f, 0.16f), new(back - 0.2f, axle), new(back, axle), new(back + 0.1f, 0.16f)));
        Main();
        _mesh.Lathe(new(0, axle, back - 0.1f), Vector3.UnitZ, 12,
            ring => ring == 0 ? Paints.Gunmetal : ring >= 4 ? _paints.Accent : null,
            new(0, 0),
            new(0, 0.3f),
            new(0.06f, 0.42f),
            new(0.2f - back, 0.42f),
            new(0.3f - back, 0.3f),
            new(0.5f - back, 0.24f),
            new(0.6f - back, 0.12f));
        for (var row = 0; row < rows; row++)
            for (var i = 0; i < count; i++)
            {
                var (sine, cosine) = MathF.SinCos((i + row * 0.5f) * MathF.Tau / count);
                var way = new Vector3(sine, cosine, 0);
                var foot = new Vector3(0, axle, -between * row) + way * 0.38f;
                Cylinder(foot, way, radius, 0.42f);
                _mesh.Use(caps);
                _mesh.Lathe(foot + way * 0.42f, way, 6,
                    new Vector2(0, radius * 1.05f), new(0.1f, radius * 1.05f), new(0.15f, radius * 0.6f));
            }
        _mesh.Use(stage == UpgradableItem.Stages ? Paints.Gold : Paints.Gunmetal.Shade(1.3f));
        _mesh.Lathe(new(0, axle, back + 0.1f), Vector3.UnitZ, 16,
            new Vector2(0, 0.6f), new(0, 0.74f), new(0.18f, 0.74f), new(0.18f, 0.6f), new(0, 0.6f));
    }

    /// <summary>
    /// Adds a turbine that gets longer and wider with each stage. Later stages add cooling ribs, boosters at the sides, and finally a
    /// golden rim.
    /// </summary>
    private void Turbine(int stage)
    {
        var (radius, length, axle) = (0.42f + 0.04f * stage, 1.5f + 0.14f * stage, 0.9f);
        Skids(length * 0.8f, 0.4f);
        Second();
        foreach (var end in new[] { -1, 1 }) _mesh.Box(new(0, 0.4f, end * length * 0.24f), new(0.8f, 0.5f, 0.14f), 0.03f, 0.8f);
        Jet(new(0, axle, 0), radius, length, 9, stage);
        if (stage >= 2) // ribs that cool the hot end of the turbine
        {
            var place = Matrix4x4.CreateTranslation(0, axle, -length * 0.22f);
            for (var i = 0; i < 8; i++) _mesh.At(Matrix4x4.CreateRotationZ((i + 0.5f) * MathF.Tau / 8) * place, Rib);
        }
        if (stage >= 3)
            _mesh.BothSides(() =>
            {
                Second();
                _mesh.Box(new(radius + 0.1f, axle, 0), new(0.4f, 0.16f, 0.5f), 0.03f);
                Jet(new(radius + 0.34f, axle, -0.1f), 0.24f, length * 0.7f, 6, stage);
            });

        void Rib()
        {
            UsePaint(_paints.Light);
            _mesh.Slab(-0.05f, 0.05f, 0.02f,
                new(-length * 0.2f, radius * 0.6f), new(-length * 0.2f, radius * 0.86f),
                new(-length * 0.12f, radius * 1.04f), new(length * 0.08f, radius * 1.12f), new(length * 0.16f, radius * 0.9f));
        }
    }

    private void Jet(Vector3 centre, float radius, float length, int blades, int stage)
    {
        var front = centre + new Vector3(0, 0, length / 2);
        var lip = stage == UpgradableItem.Stages ? Paints.Gold : _paints.Light;
        _mesh.Use(Paints.Gap);
        _mesh.Lathe(front, -Vector3.UnitZ, 14, PaintOf,
            new(0.2f, radius * 0.86f), new(0, radius * 0.88f), new(0.08f, radius), new(length * 0.3f, radius * 1.04f),
            new(length * 0.36f, radius * 1.04f), new(length * 0.6f, radius * 0.92f), new(length * 0.8f, radius * 0.74f),
            new(length, radius * 0.6f), new(length * 0.9f, radius * 0.5f));
        _mesh.Use(Paints.Gap);
        _mesh.Dot(front - new Vector3(0, 0, 0.2f), Vector3.UnitZ, radius * 0.9f, 14);
        Blades(front - new Vector3(0, 0, 0.14f), radius * 0.84f, blades);
        _mesh.Use(_paints.Accent);
        _mesh.Lathe(front - new Vector3(0, 0, 0.2f), Vector3.UnitZ, 8,
            new Vector2(0, radius * 0.28f), new(0.12f, radius * 0.24f), new(0.26f, 0));

        Color? PaintOf(int ring) => ring switch
        {
            0 or 7 => null,
            1 => lip,
            3 => _paints.Accent,
            5 => _paints.Second,
            6 => Paints.Gunmetal,
            _ => _paints.Main,
        };
    }
}
