namespace Fenwaith.Content;

/// <summary>Builds rotary cannons: six thin tubes in two collars, with the drum of the motor behind them.</summary>
internal sealed class RotaryCannonBuilder(VehicleDesign design, GunMount mount, bool isLowDetail)
    : CannonBuilder(design, GetSize(mount), isLowDetail)
{
    public const int TubeCount = 6;

    private static CannonSize GetSize(GunMount mount)
    {
        var barrelRadius = mount.BarrelRadius * 1.2f;
        return new(mount.Length * 0.72f, barrelRadius, BarrelSpacing: 4.3f * barrelRadius);
    }

    protected override void AddBarrel(Vector3 position)
    {
        UseSecondaryPaint();
        AddTube(position, sideCount: 6, new(0, 1.7f), new(0.06f, 2.1f), new(0.3f, 2.1f), new(0.34f, 1.5f)); // drum
        for (var i = 0; i < TubeCount; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / TubeCount);
            // alternating colours, so that players can see the tubes turn
            Mesh.UsePaint(i % 2 == 0 ? VehiclePaints.Gunmetal : VehiclePaints.Gunmetal.Shade(1.25f));
            AddTube(position + new Vector3(cos, sin, 0) * BarrelRadius * 1.2f, sideCount: 4, new(0.3f, 0.48f), new(1, 0.48f));
        }
        AddCollar(position, Paints.Accent, start: 0.62f, end: 0.67f);
        AddCollar(position, VehiclePaints.Gunmetal, start: 0.9f, end: 0.95f);
    }

    private void AddCollar(Vector3 position, Color color, float start, float end)
    {
        const float radius = 1.85f;
        Mesh.UsePaint(color);
        AddTube(position, sideCount: 6, new(start, radius), new(end, radius));
    }
}
