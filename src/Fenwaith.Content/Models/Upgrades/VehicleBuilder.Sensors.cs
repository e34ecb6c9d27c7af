/*
 * Builds the sensor mast from the ground up, starting from AddSensors: base, mast, body, dish, and
 * then the extras of later stages. AddDish and AddFlatAntenna model their part around the origin,
 * facing positive Z, and a transform turns it before moving it into place. Sizes and heights
 * derive from the stage, while the nation sets the outline of the dish.
 */
namespace Fenwaith.Content;

public sealed partial class VehicleBuilder
{
    /// <summary>
    /// Adds a dish antenna on a mast, which grows with each stage. Later stages add an optical sensor, and then one or two flat antennas on
    /// each side.
    /// </summary>
    private void AddSensors(int stage)
    {
        var (radius, neckHeight) = (0.44f + 0.1f * stage, 0.72f);
        AddBasePlate(0.66f);
        _mesh.AddLathe(default, Vector3.UnitY, 10, new Vector2(0.18f, 0.4f), new(0.34f, 0.2f), new(neckHeight, 0.16f));
        _mesh.UsePaint(_paints.Accent);
        for (var i = 0; i < StripeCount; i++)
            _mesh.AddLathe(new(0, 0.38f + 0.09f * i, 0), Vector3.UnitY, 10, new Vector2(0, 0.215f), new(0.05f, 0.21f));
        UseMainPaint();
        AddMainBody(new(0, neckHeight + 0.08f, 0), new(0.6f, 0.36f, 0.76f), 0.5f);
        _mesh.UsePaint(_paints.Accent);
        // A larger dish is mounted higher, to make up for part of its growth: at 1.34 for a radius
        // of 0.54, and at 1.52 for 0.84.
        var dishHeight = neckHeight + 0.3f + radius * 0.6f;
        AddLimb(new(0, neckHeight + 0.1f, -0.1f), new(0, dishHeight, -0.1f), 0.24f, 0.24f, 1);
        AddDish(new(0, dishHeight, 0.12f), 0.3f, radius, stage);
        if (stage >= 2) AddEye(new(0, neckHeight + 0.1f, 0.4f), 0.3f, 0.1f);
        // Stages 1 and 2 give a count of zero or less, so the loop adds nothing. Stage 3 adds one
        // antenna on each side, and stage 4 two.
        for (var i = 0; i < stage - 2; i++)
        {
            var (antennaX, antennaHeight) = (0.72f + 0.36f * i, neckHeight + 0.06f);
            _mesh.WithMirroredCopy(() =>
            {
                UseSecondaryPaint();
                _mesh.AddBox(new(antennaX - 0.3f, antennaHeight, -0.04f), new(0.6f, 0.12f, 0.12f), 0.02f);
                // The antenna turns outwards about its own middle before it moves to the end of
                // its arm. The outer one is turned further, by 0.55 instead of 0.25, and stands
                // 0.08 further back.
                var transform = Matrix4x4.CreateRotationY(0.25f + 0.3f * i)
                    * Matrix4x4.CreateTranslation(antennaX + 0.02f, antennaHeight, -0.08f * i);
                _mesh.WithTransform(transform, () => AddFlatAntenna(new(0.32f, 0.78f)));
            });
        }
    }

    /// <summary>Adds a flat antenna: a panel of cells that face forwards.</summary>
    private void AddFlatAntenna(Vector2 size)
    {
        UsePaint(_paints.Main);
        _mesh.AddBox(default, new(size.X, size.Y, 0.1f), 0.03f);
        _mesh.UsePaint(_paints.Accent);
        // The cells are centred at -0.3, 0 and 0.3 of the height and are 0.22 high, so gaps of
        // 0.08 remain. They stand out 0.03 from the panel.
        for (var i = 0; i < 3; i++)
            _mesh.AddBox(new(0, (i - 1) * size.Y * 0.3f, 0.06f), new(size.X * 0.74f, size.Y * 0.22f, 0.04f));
    }

    /// <summary>Adds a dish antenna with its feed horn. Depending on the nation, it is round, folded from six plates, or square.</summary>
    private void AddDish(Vector3 position, float pitch, float radius, int stage)
    {
        // The flat sides of a polygon are closer to the centre than its corners, so shapes with
        // fewer sides get a larger radius to look about as big.
        var (sideCount, rimRadius) = _design.Nation switch { 1 => (14, radius), 2 => (6, radius * 1.06f), _ => (4, radius * 1.24f) };
        var rimColor = stage == UpgradableItem.StageCount ? VehiclePaints.Gold : _paints.Accent;
        _mesh.WithTransform(Matrix4x4.CreateRotationX(-pitch) * Matrix4x4.CreateTranslation(position), () =>
        {
            UseMainPaint();
            // The profile runs from the back out to the rim, and then along the inside to the
            // centre. Bands 2 and 3 form the rim.
            _mesh.AddLathe(default, Vector3.UnitZ, sideCount,
                ring => ring switch { 0 or 1 => _paints.Secondary, 2 or 3 => rimColor, 4 => _paints.Light, _ => null },
                new(-0.1f, 0.1f),
                new(0.08f, rimRadius * 0.66f),
                new(0.26f, rimRadius),
                new(0.35f, rimRadius),
                new(0.32f, rimRadius * 0.9f),
                new(0.14f, rimRadius * 0.62f),
                new(0, 0.08f));
            var hornPosition = new Vector3(0, 0, radius * 0.72f);
            _mesh.UsePaint(VehiclePaints.Gunmetal);
            for (var i = 0; i < 3; i++) // struts from the rim to the horn
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / 3);
                // On a round dish, 0.24 lies between the back and front surfaces at this radius,
                // so the foot of the strut is hidden in the shell.
                var strutBase = new Vector3(sin * radius * 0.84f, cos * radius * 0.84f, 0.24f);
                _mesh.AddLathe(strutBase, hornPosition - strutBase, 4, new Vector2(0, 0.03f),
                    new((hornPosition - strutBase).Length(), 0.03f));
            }
            _mesh.UsePaint(rimColor);
            // The axis points back at the dish, so the negative first distance puts the start of
            // the horn 0.08 in front of the point where the struts meet.
            _mesh.AddLathe(hornPosition, -Vector3.UnitZ, 8, new Vector2(-0.08f, 0.07f), new(0.02f, 0.12f), new(0.14f, 0.07f));
        });
    }
}
