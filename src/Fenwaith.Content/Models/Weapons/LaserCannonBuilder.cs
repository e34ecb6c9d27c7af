namespace Fenwaith.Content;

/// <summary>Builds laser cannons: slim rods with cooling rings that grow towards a lens.</summary>
internal sealed class LaserCannonBuilder(VehicleDesign design, GunMount mount, bool isLowDetail)
    : CannonBuilder(design, GetSize(mount), isLowDetail)
{
    private static CannonSize GetSize(GunMount mount)
    {
        var barrelRadius = mount.BarrelRadius * 1.2f;
        return new(mount.Length * 0.85f, barrelRadius, BarrelSpacing: 3.3f * barrelRadius);
    }

    protected override void AddBarrel(Vector3 position)
    {
        UseSecondaryPaint();
        AddTube(position, sideCount: 6, new(0, 1.5f), new(0.3f, 1.5f), new(0.34f, 0.8f));
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        AddTube(position, sideCount: 6, new(0.3f, 0.7f), new(0.86f, 0.7f)); // rod
        AddCoolingRings(position);
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        AddTube(position, sideCount: 8, new(0.85f, 0.9f), new(0.92f, 1.5f), new(1, 1.5f)); // the holder of the lens
        Mesh.UseGlow(VehiclePaints.Headlight);
        AddMuzzleDisc(position, relativeRadius: 1.15f, sideCount: 8);
    }

    private void AddCoolingRings(Vector3 position)
    {
        const int count = 4;
        for (var i = 0; i < count; i++)
        {
            var (z, radius) = (Length * (0.42f + 0.11f * i), BarrelRadius * (1.15f + 0.14f * i));
            Mesh.UsePaint(i == count - 1 ? Paints.Accent : Paints.Light)
                .AddLathe(position, Vector3.UnitZ, sideCount: 6, new Ring(Distance: z, Radius: radius), new(z + Length * 0.045f, radius));
        }
    }
}
