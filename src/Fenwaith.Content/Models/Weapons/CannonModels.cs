namespace Fenwaith.Content;

/// <summary>Builds the models of cannons, once for each mount that carries them.</summary>
internal static class CannonModels
{
    private static readonly LazyCache<(Armament Armament, bool IsElite, GunMount Mount), CannonShape> _shapes = new();

    public static CannonShape GetShape(WeaponParameters cannon, GunMount mount) =>
        GetShape(Armament.GetArmament(cannon.Vehicle), cannon.IsElite, mount);

    public static CannonShape GetShape(Armament armament, bool isElite, GunMount mount) =>
        _shapes.Get((armament, isElite, mount), () => BuildShape(armament, isElite, mount));

    private static CannonShape BuildShape(Armament armament, bool isElite, GunMount mount)
    {
        var design = new VehicleDesign(VehicleKind.Tracked, armament, isElite); // the kind of vehicle makes no difference
        var builder = CreateBuilder(design, mount, isLowDetail: false);
        ImmutableArray<Vector3> barrelPositions = [.. Enumerable.Range(0, armament.BarrelCount)
            .Select(i => GetBarrelPosition(i, armament.BarrelCount, mount, builder.Size.BarrelSpacing))];
        var lowDetailMesh = CreateBuilder(design, mount, isLowDetail: true).BuildBarrels(barrelPositions);
        return new(builder.BuildBarrels(barrelPositions), lowDetailMesh, barrelPositions, builder.Size.Length, armament.Cannon);
    }

    private static CannonBuilder CreateBuilder(VehicleDesign design, GunMount mount, bool isLowDetail) => design.Armament.Cannon switch
    {
        CannonKind.Rotary => new RotaryCannonBuilder(design, mount, isLowDetail),
        CannonKind.Laser => new LaserCannonBuilder(design, mount, isLowDetail),
        _ => new GunBuilder(design, mount, isLowDetail),
    };

    private static Vector3 GetBarrelPosition(int barrelIndex, int barrelCount, GunMount mount, float spacing)
    {
        if (mount.ArmCount == 2) return GetPositionOnArms(barrelIndex, barrelCount, mount.ArmOffset, spacing);
        if (barrelCount != 4) return new((barrelIndex - (barrelCount - 1) / 2f) * spacing, 0, 0); // side by side
        var (column, row) = (barrelIndex % 2, barrelIndex / 2); // in a square
        return new((column - 0.5f) * spacing, (0.5f - row) * spacing, 0);
    }

    /// <summary>Returns the position of a barrel on one of two arms. The right arm gets the first one.</summary>
    private static Vector3 GetPositionOnArms(int barrelIndex, int barrelCount, float armOffset, float spacing)
    {
        var isOnRight = barrelIndex % 2 == 0;
        var armBarrelCount = isOnRight ? (barrelCount + 1) / 2 : barrelCount / 2;
        var indexOnArm = barrelIndex / 2; // barrels on the same arm are above each other
        return new(isOnRight ? armOffset : -armOffset, (indexOnArm - (armBarrelCount - 1) / 2f) * spacing, 0);
    }
}
