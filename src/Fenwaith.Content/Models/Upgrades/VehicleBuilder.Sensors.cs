namespace Fenwaith.Content;

public sealed partial class VehicleBuilder
{
    /// <summary>
    /// Adds a dish antenna on a mast, which grows with each stage. Later stages add an optical sensor, and then one or two flat antennas on
    /// each side.
    /// </summary>
    private void Sensors(int stage)
    {
        var (radius, neck) = (0.44f + 0.1f * stage, 0.72f);
        BasePlate(0.66f);
        _mesh.Lathe(default, Vector3.UnitY, 10, new Vector2(0.18f, 0.4f), new(0.34f, 0.2f), new(neck, 0.16f));
        _mesh.Use(_paints.Accent);
        for (var i = 0; i < Stripes; i++)
            _mesh.Lathe(new(0, 0.38f + 0.09f * i, 0), Vector3.UnitY, 10, new Vector2(0, 0.215f), new(0.05f, 0.21f));
        Main();
        Mass(new(0, neck + 0.08f, 0), new(0.6f, 0.36f, 0.76f), 0.5f);
        _mesh.Use(_paints.Accent);
        var middle = neck + 0.3f + radius * 0.6f;
        Limb(new(0, neck + 0.1f, -0.1f), new(0, middle, -0.1f), 0.24f, 0.24f, 1);
        Dish(new(0, middle, 0.12f), 0.3f, radius, stage);
        if (stage >= 2) Eye(new(0, neck + 0.1f, 0.4f), 0.3f, 0.1f);
        for (var i = 0; i < stage - 2; i++)
        {
            var (aside, up) = (0.72f + 0.36f * i, neck + 0.06f);
            _mesh.BothSides(() =>
            {
                Second();
                _mesh.Box(new(aside - 0.3f, up, -0.04f), new(0.6f, 0.12f, 0.12f), 0.02f);
                var place = Matrix4x4.CreateRotationY(0.25f + 0.3f * i)
                    * Matrix4x4.CreateTranslation(aside + 0.02f, up, -0.08f * i);
                _mesh.At(place, () => FlatAntenna(new(0.32f, 0.78f)));
            });
        }
    }

    /// <summary>Adds a flat antenna: a panel of cells that face forwards.</summary>
    private void FlatAntenna(Vector2 size)
    {
        UsePaint(_paints.Main);
        _mesh.Box(default, new(size.X, size.Y, 0.1f), 0.03f);
        _mesh.Use(_paints.Accent);
        for (var i = 0; i < 3; i++)
            _mesh.Box(new(0, (i - 1) * size.Y * 0.3f, 0.06f), new(size.X * 0.74f, size.Y * 0.22f, 0.04f));
    }

    /// <summary>Adds a dish antenna with its feed horn. Depending on the nation, it is round, folded from six plates, or square.</summary>
    private void Dish(Vector3 at, float pitch, float radius, int stage)
    {
        var (sides, wide) = _design.Nation switch { 1 => (14, radius), 2 => (6, radius * 1.06f), _ => (4, radius * 1.24f) };
        var rim = stage == UpgradableItem.Stages ? Paints.Gold : _paints.Accent;
        _mesh.At(Matrix4x4.CreateRotationX(-pitch) * Matrix4x4.CreateTranslation(at), () =>
        {
            Main();
            _mesh.Lathe(default, Vector3.UnitZ, sides,
                ring => ring switch { 0 or 1 => _paints.Second, 2 or 3 => rim, 4 => _paints.Light, _ => null },
                new(-0.1f, 0.1f),
                new(0.08f, wide * 0.66f),
                new(0.26f, wide),
                new(0.35f, wide),
                new(0.32f, wide * 0.9f),
                new(0.14f, wide * 0.62f),
                new(0, 0.08f));
            var horn = new Vector3(0, 0, radius * 0.72f);
            _mesh.Use(Paints.Gunmetal);
            for (var i = 0; i < 3; i++) // struts from the rim to the horn
            {
                var (sine, cosine) = MathF.SinCos(i * MathF.Tau / 3);
                var foot = new Vector3(sine * radius * 0.84f, cosine * radius * 0.84f, 0.24f);
                _mesh.Lathe(foot, horn - foot, 4, new Vector2(0, 0.03f),
                    new((horn - foot).Length(), 0.03f));
            }
            _mesh.Use(rim);
            _mesh.Lathe(horn, -Vector3.UnitZ, 8, new Vector2(-0.08f, 0.07f), new(0.02f, 0.12f), new(0.14f, 0.07f));
        });
    }
}
