namespace Fenwaith.Content;

public sealed partial class VehicleBuilder
{
    /// <summary>
    /// The shape of each nation's shield. HalfOutline runs from the bottom to the top. The crown is the thickest part: CrownScale is its
    /// size relative to the outline, CrownHeight its position, and Bulge how far it sticks out.
    /// </summary>
    private static readonly ImmutableArray<(Vector2[] HalfOutline, Vector2 CrownScale, float CrownHeight, float Bulge)> _shieldShapes =
    [
        ([new(0.22f, 0), new(0.66f, 0.42f), new(0.93f, 1), new(0.95f, 1.6f), new(0.74f, 1.84f)], new(0.5f, 0.56f), 1.1f, 0.2f),
        ([new(0.04f, 0), new(0.64f, 0.5f), new(0.94f, 1.06f), new(0.9f, 1.66f), new(0.04f, 1.9f)], new(0, 0.6f), 1, 0.26f),
        ([new(0.5f, 0), new(0.92f, 0.4f), new(0.92f, 1.74f), new(0.82f, 1.84f)], new(0.86f, 0), 0.72f, 0.26f),
    ];

    /// <summary>
    /// Adds a shield of thick plates on a rack. Later stages add a second plate, smaller shields at the sides, and a golden frame.
    /// </summary>
    private void AddArmourPlates(int stage)
    {
        _mesh.WithTransform(Matrix4x4.CreateScale(0.8f + 0.03f * stage + 0.1f * _design.TierFraction), () =>
        {
            _mesh.WithMirroredCopy(() =>
            {
                _mesh.UsePaint(VehiclePaints.Gunmetal);
                _mesh.AddBox(new(0.44f, 0.08f, -0.2f), new(0.2f, 0.16f, 1.4f), 0.03f);
                AddLimb(new(0.44f, 0.12f, -0.78f), new(0.44f, 1.5f, -0.24f), 0.14f, 0.14f, 1);
                AddLimb(new(0.44f, 0.12f, 0.2f), new(0.44f, 0.8f, 0), 0.14f, 0.14f, 1);
            });
            UseSecondaryPaint();
            _mesh.AddBox(new(0, 0.16f, 0.16f), new(1.1f, 0.2f, 0.3f), 0.03f);
            _mesh.WithTransform(Matrix4x4.CreateRotationX(-0.14f) * Matrix4x4.CreateTranslation(0, 0.2f, 0), () => AddShields(stage));
        });
    }

    private void AddShields(int stage)
    {
        if (stage >= 3)
        {
            var scaleTransform = Matrix4x4.CreateScale(0.56f, 0.72f, 0.8f);
            var sideTransform = scaleTransform * Matrix4x4.CreateRotationY(0.75f) * Matrix4x4.CreateTranslation(0.86f, 0.36f, -0.3f);
            UseSecondaryPaint();
            _mesh.WithMirroredCopy(() => _mesh.WithTransform(sideTransform, () => AddShieldPlate(1, 0)));
        }
        if (stage == UpgradableItem.StageCount)
        {
            _mesh.UsePaint(VehiclePaints.Gold);
            AddShieldPlate(1.1f, -0.08f);
            UseSecondaryPaint();
            AddShieldPlate(1.05f, -0.12f);
        }
        UseSecondaryPaint(); // cross-pieces behind the shield
        foreach (var height in new[] { 0.7f, 1.35f }) _mesh.AddBox(new(0, height, -0.05f), new(1.3f, 0.16f, 0.12f), 0.03f);
        AddShieldPlate(1, -0.05f);
        UseMainPaint();
        AddShieldPlate(0.9f, 0);
        AddStuds(0.72f, stage == UpgradableItem.StageCount ? VehiclePaints.Gold : _paints.Light);
        if (stage >= 2)
        {
            _mesh.UsePaint(_paints.Accent);
            AddShieldPlate(0.7f, 0.04f);
            UsePaint(_paints.Light);
            AddShieldPlate(0.56f, 0.1f);
        }
        var (_, _, crownHeight, bulge) = _shieldShapes[_design.Nation - 1];
        var bossPosition = new Vector3(0, crownHeight, bulge + (stage >= 2 ? 0.16f : 0.06f));
        _mesh.UsePaint(stage == UpgradableItem.StageCount ? VehiclePaints.Gold : _paints.Accent);
        _mesh.AddLathe(bossPosition, Vector3.UnitZ, 8, new Vector2(0, 0.24f), new(0.14f, 0.2f), new(0.2f, 0.12f));
    }

    /// <summary>Adds large rivets along the rim of the main plate, one on each edge.</summary>
    private void AddStuds(float fraction, Color color)
    {
        var (halfOutline, crownScale, crownHeight, bulge) = _shieldShapes[_design.Nation - 1];
        var (centre, size) = (new Vector2(0, crownHeight), Vector2.Lerp(crownScale, Vector2.One, fraction));
        _mesh.UsePaint(color);
        _mesh.WithMirroredCopy(() =>
        {
            for (var i = 0; i + 1 < halfOutline.Length; i++)
            {
                var position = centre + ((halfOutline[i] + halfOutline[i + 1]) / 2 - centre) * size;
                _mesh.AddLathe(new(position, 0.12f + bulge * (1 - fraction)), Vector3.UnitZ, 6,
                    new Vector2(0, 0.06f), new(0.07f, 0.05f));
            }
        });
    }

    /// <summary>
    /// Adds one of several stacked plates. Depending on the nation, it is cast round, or folded along a vertical or a horizontal edge.
    /// </summary>
    /// <param name="fraction">Fraction of the whole shield that the plate covers.</param>
    private void AddShieldPlate(float fraction, float offset)
    {
        const float thickness = 0.16f, chamfer = 0.05f;
        var (halfOutline, crownScale, crownHeight, bulge) = _shieldShapes[_design.Nation - 1];
        var edgeDepth = thickness + offset + bulge * (1 - fraction);
        // each plate begins slightly in front of the previous one, because surfaces in the same place would flicker
        _mesh.AddLoft(
            [CreateRing(fraction, offset + 0.06f), CreateRing(fraction, edgeDepth - chamfer), CreateRing(fraction - chamfer, edgeDepth),
                CreateRing(0, thickness + offset + bulge)],
            static (band, _) => band == 1);

        Vector3[] CreateRing(float ringFraction, float depth)
        {
            var (centre, size) = (new Vector2(0, crownHeight), Vector2.Lerp(crownScale, Vector2.One, ringFraction));
            var outline = halfOutline.Concat(halfOutline.Reverse().Select(static point => point with { X = -point.X }));
            return [.. outline.Select(point => new Vector3(centre + (point - centre) * size, depth))];
        }
    }
}
