namespace Fenwaith.Content;

public sealed partial class VehicleBuilder
{
    /// <summary>
    /// Adds the vehicle's own rocket boxes on a swivel mount. Each stage is longer and adds a large part: plates on the sides, a hood with
    /// a magazine behind it, and a golden collar with a sight.
    /// </summary>
    private void Launcher(int stage)
    {
        const float pitch = 0.16f;
        var arms = Armament;
        var cell = MathF.Min(0.46f, MathF.Min(1.7f / (arms.Columns * arms.Boxes), 1.3f / arms.Rows));
        var box = new Vector3(arms.Columns * cell + 0.14f, arms.Rows * cell + 0.14f, 1.3f + 0.1f * stage);
        var (axle, apart) = (box.Y / 2 + 0.5f, arms.Boxes == 2 ? box.X / 2 + 0.2f : 0);

        BasePlate(arms.Boxes == 2 ? 0.74f : MathF.Max(0.74f, box.X / 2 + 0.3f));
        _mesh.Lathe(default, Vector3.UnitY, 12, new Vector2(0.18f, 0.5f), new(0.3f, 0.42f));
        if (arms.Boxes == 2)
        {
            var (low, top) = (0.2f, axle + (stage == UpgradableItem.Stages ? box.Y / 2 + 0.14f : 0.4f));
            _mesh.Box(new(0, (low + top) / 2, 0), new(0.36f, top - low, 0.5f), 0.05f, 0.9f);
            if (stage == UpgradableItem.Stages) Sight(new(0, top, 0), 0.3f);
        }
        else _mesh.BothSides(() => Bracket(box.X / 2 + 0.08f, axle, stage));
        _mesh.At(Matrix4x4.CreateRotationX(-pitch) * Matrix4x4.CreateTranslation(0, axle, 0), () =>
        {
            if (arms.Boxes == 1) AddBox();
            else _mesh.BothSides(() => _mesh.At(Matrix4x4.CreateTranslation(apart, 0, 0), AddBox));
        });

        void AddBox() => LauncherBox(box, cell, stage);
    }

    /// <summary>Adds a bracket that holds a single rocket box at its side.</summary>
    private void Bracket(float x, float axle, int stage)
    {
        Second();
        _mesh.Slab(x, x + 0.16f, 0.03f,
            new(0.36f, 0.16f), new(0.16f, axle + 0.12f), new(-0.16f, axle + 0.12f), new(-0.36f, 0.16f));
        Knuckle(new(x + 0.02f, axle, 0), 0.13f, 0.4f, stage >= 2 ? _paints.Accent : null);
    }

    private void LauncherBox(Vector3 box, float cell, int stage)
    {
        var (arms, half) = (Armament, box.Z / 2);
        Main();
        Casing(box, -half, half - 0.14f, 0);
        Second(); // the frame around the openings of the tubes
        Casing(box, half - 0.14f, half, 0.03f);
        _mesh.Use(_paints.Accent);
        Casing(box, half - 0.4f, half - 0.25f, 0.02f);
        if (stage >= 2)
        {
            UsePaint(_paints.Light);
            var (rear, tip, high) = (-half + 0.1f, half - 0.5f, box.Y * 0.3f);
            _mesh.BothSides(() => _mesh.Slab(box.X / 2 - 0.02f, box.X / 2 + 0.07f, 0.02f,
                new(rear, -high), new(rear, high), new(tip - 0.16f, high), new(tip, 0),
                new(tip - 0.16f, -high)));
        }
        if (stage >= 3)
        {
            Second();
            Casing(box with { X = box.X * 0.8f, Y = box.Y * 0.7f }, -half - 0.26f, -half, 0);
            UsePaint(_paints.Light);
            _mesh.Box(new(0, box.Y / 2 + 0.06f, half - 0.02f), new(box.X * 0.86f, 0.12f, 0.62f), 0.03f);
        }
        if (stage == UpgradableItem.Stages)
        {
            _mesh.Use(Paints.Gold);
            Casing(box, half - 0.16f, half - 0.06f, 0.07f);
        }
        var (end, narrower) = stage >= 3 ? (-half - 0.26f, 0.7f) : (-half, 1);
        for (var i = 0; i < arms.Columns * arms.Rows; i++)
        {
            var at = new Vector3(GetTubeCell(i) * cell, half);
            Tube(at, cell * 0.42f, stage);
            _mesh.Use(Paints.Gap); // exhaust openings at the back
            _mesh.Lathe(new(at.X * narrower, at.Y * narrower, end), -Vector3.UnitZ, 6,
                static _ => Paints.Gunmetal.Shade(1.3f),
                new(0, cell * 0.2f), new(0.1f, cell * 0.3f * narrower));
        }
    }

    /// <summary>Adds a section of a rocket box, in the nation's style.</summary>
    private void Casing(Vector3 box, float from, float to, float grow)
    {
        var (width, height) = (box.X / 2 + grow, box.Y / 2 + grow);
        var (upper, lower) = _design.Nation switch
        {
            1 => (new Vector2(0.12f), new Vector2(0.12f)),
            2 => (new Vector2(0.16f, 0.1f), new Vector2(0.05f)),
            _ => (new Vector2(0.035f), new Vector2(0.035f)),
        };
        _mesh.Hull(new(from, width, -height, height, upper, lower), new(to, width, -height, height, upper, lower));
    }

    /// <summary>Adds the opening of a tube with a rocket in it.</summary>
    private void Tube(Vector3 at, float radius, int stage)
    {
        var rim = stage == UpgradableItem.Stages ? Paints.Gold : stage >= 2 ? _paints.Light : Paints.Gunmetal;
        _mesh.Use(Paints.Gap);
        _mesh.Lathe(at, Vector3.UnitZ, 8, ring => ring == 0 ? Paints.Gunmetal : ring == 1 ? rim : null,
            new(0, radius), new(0.05f, radius), new(0.05f, radius * 0.76f), new(0.01f, radius * 0.76f));
        _mesh.Use(stage >= 3 ? _paints.Accent : _paints.Light);
        _mesh.Lathe(at, Vector3.UnitZ, 6,
            new Vector2(0.01f, radius * 0.56f), new(0.02f + 0.02f * stage, radius * 0.5f), new(0.06f + 0.04f * stage, 0));
    }
}
