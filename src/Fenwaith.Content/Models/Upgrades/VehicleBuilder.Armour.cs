namespace Fenwaith.Content;

public sealed partial class VehicleBuilder
{
    /// <summary>
    /// The shape of each nation's shield: half of its outline from the bottom upwards, the fraction of the outline that remains where the
    /// shield is thickest, the height of that point, and how far the shield bulges.
    /// </summary>
    private static readonly ImmutableArray<(Vector2[] Half, Vector2 Crown, float Level, float Bulge)> _shields =
    [
        ([new(0.22f, 0), new(0.66f, 0.42f), new(0.93f, 1), new(0.95f, 1.6f), new(0.74f, 1.84f)], new(0.5f, 0.56f), 1.1f, 0.2f),
        ([new(0.04f, 0), new(0.64f, 0.5f), new(0.94f, 1.06f), new(0.9f, 1.66f), new(0.04f, 1.9f)], new(0, 0.6f), 1, 0.26f),
        ([new(0.5f, 0), new(0.92f, 0.4f), new(0.92f, 1.74f), new(0.82f, 1.84f)], new(0.86f, 0), 0.72f, 0.26f),
    ];

    /// <summary>
    /// Adds a shield of thick plates on a rack. Later stages add a second plate, smaller shields at the sides, and a golden frame.
    /// </summary>
    private void ArmourPlates(int stage)
    {
        _mesh.At(Matrix4x4.CreateScale(0.8f + 0.03f * stage + 0.1f * _design.TierShare), () =>
        {
            _mesh.BothSides(() =>
            {
                _mesh.Use(Paints.Gunmetal);
                _mesh.Box(new(0.44f, 0.08f, -0.2f), new(0.2f, 0.16f, 1.4f), 0.03f);
                Limb(new(0.44f, 0.12f, -0.78f), new(0.44f, 1.5f, -0.24f), 0.14f, 0.14f, 1);
                Limb(new(0.44f, 0.12f, 0.2f), new(0.44f, 0.8f, 0), 0.14f, 0.14f, 1);
            });
            Second();
            _mesh.Box(new(0, 0.16f, 0.16f), new(1.1f, 0.2f, 0.3f), 0.03f);
            _mesh.At(Matrix4x4.CreateRotationX(-0.14f) * Matrix4x4.CreateTranslation(0, 0.2f, 0), () => Shields(stage));
        });
    }

    private void Shields(int stage)
    {
        if (stage >= 3)
        {
            var size = Matrix4x4.CreateScale(0.56f, 0.72f, 0.8f);
            var aside = size * Matrix4x4.CreateRotationY(0.75f) * Matrix4x4.CreateTranslation(0.86f, 0.36f, -0.3f);
            Second();
            _mesh.BothSides(() => _mesh.At(aside, () => ShieldPlate(1, 0)));
        }
        if (stage == UpgradableItem.Stages)
        {
            _mesh.Use(Paints.Gold);
            ShieldPlate(1.1f, -0.08f);
            Second();
            ShieldPlate(1.05f, -0.12f);
        }
        Second(); // cross-pieces behind the shield
        foreach (var height in new[] { 0.7f, 1.35f }) _mesh.Box(new(0, height, -0.05f), new(1.3f, 0.16f, 0.12f), 0.03f);
        ShieldPlate(1, -0.05f);
        Main();
        ShieldPlate(0.9f, 0);
        Studs(0.72f, stage == UpgradableItem.Stages ? Paints.Gold : _paints.Light);
        if (stage >= 2)
        {
            _mesh.Use(_paints.Accent);
            ShieldPlate(0.7f, 0.04f);
            UsePaint(_paints.Light);
            ShieldPlate(0.56f, 0.1f);
        }
        var (_, _, level, bulge) = _shields[_design.Nation - 1];
        var boss = new Vector3(0, level, bulge + (stage >= 2 ? 0.16f : 0.06f));
        _mesh.Use(stage == UpgradableItem.Stages ? Paints.Gold : _paints.Accent);
        _mesh.Lathe(boss, Vector3.UnitZ, 8, new Vector2(0, 0.24f), new(0.14f, 0.2f), new(0.2f, 0.12f));
    }

    /// <summary>Adds large rivets along the rim of the main plate, one on each edge.</summary>
    private void Studs(float share, Color color)
    {
        var (half, crown, level, bulge) = _shields[_design.Nation - 1];
        var (middle, size) = (new Vector2(0, level), Vector2.Lerp(crown, Vector2.One, share));
        _mesh.Use(color);
        _mesh.BothSides(() =>
        {
            for (var i = 0; i + 1 < half.Length; i++)
            {
                var at = middle + ((half[i] + half[i + 1]) / 2 - middle) * size;
                _mesh.Lathe(new(at, 0.12f + bulge * (1 - share)), Vector3.UnitZ, 6,
                    new Vector2(0, 0.06f), new(0.07f, 0.05f));
            }
        });
    }

    /// <summary>
    /// Adds one of several stacked plates. Depending on the nation, it is cast round, or folded along a vertical or a horizontal edge.
    /// </summary>
    /// <param name="share">Fraction of the whole shield that the plate covers.</param>
    private void ShieldPlate(float share, float lift)
    {
        const float thick = 0.16f, chamfer = 0.05f;
        var (half, crown, level, bulge) = _shields[_design.Nation - 1];
        var edge = thick + lift + bulge * (1 - share);
        // each plate begins a little further forward than the one below it, so that their backs don't coincide
        _mesh.Loft(
            [Ring(share, lift + 0.06f), Ring(share, edge - chamfer), Ring(share - chamfer, edge),
                Ring(0, thick + lift + bulge)],
            static (band, _) => band == 1);

        Vector3[] Ring(float at, float depth)
        {
            var (middle, size) = (new Vector2(0, level), Vector2.Lerp(crown, Vector2.One, at));
            var outline = half.Concat(half.Reverse().Select(static point => point with { X = -point.X }));
            return [.. outline.Select(point => new Vector3(middle + (point - middle) * size, depth))];
        }
    }
}
