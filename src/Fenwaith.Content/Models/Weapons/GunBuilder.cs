namespace Fenwaith.Content;

/// <summary>Builds guns, whose barrels have the shape of their nation. They fire slowly, so they are thick and long.</summary>
internal sealed class GunBuilder(VehicleDesign design, GunMount mount, bool isLowDetail)
    : CannonBuilder(design, GetSize(mount, design), isLowDetail)
{
    private static CannonSize GetSize(GunMount mount, VehicleDesign design)
    {
        var barrelRadius = mount.BarrelRadius * (design.Armament.BarrelCount == 1 ? 1.12f : 1);
        return new(mount.Length * float.Lerp(0.94f, 1.06f, design.TierFraction), barrelRadius, BarrelSpacing: 3.7f * barrelRadius);
    }

    protected override void AddBarrel(Vector3 position)
    {
        var barrel = Design.Style.GunBarrel;
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        AddTube(position, sideCount: 6,
            [.. barrel.RelativeRings.Select((ring, i) => i < barrel.ColoredRingCount ? ring with { Color = Paints.Secondary } : ring)]);
        Mesh.UsePaint(VehiclePaints.GapColor);
        AddMuzzleDisc(position, relativeRadius: 0.9f, sideCount: 6);
    }
}
