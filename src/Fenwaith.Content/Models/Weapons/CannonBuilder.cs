using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>Measures of a cannon in metres.</summary>
/// <param name="BarrelSpacing">Distance between the centres of two neighbouring barrels.</param>
internal readonly record struct CannonSize(float Length, float BarrelRadius, float BarrelSpacing);

/// <summary>The base class of the builders for each kind of cannon. Barrels point along z.</summary>
internal abstract class CannonBuilder(VehicleDesign design, CannonSize size, bool isLowDetail)
    : ModelBuilder(design, VehiclePaints.GetPaints(design), isLowDetail)
{
    protected float Length => size.Length;
    protected float BarrelRadius => size.BarrelRadius;

    public static CannonShape BuildCannon(Armament armament, bool isElite, GunMount mount)
    {
        var design = new VehicleDesign(VehicleKind.Tracked, armament, isElite); // the kind of vehicle makes no difference
        var size = armament.Cannon switch
        {
            CannonKind.Rotary => RotaryCannonBuilder.GetSize(mount),
            CannonKind.Laser => LaserCannonBuilder.GetSize(mount),
            _ => GunBuilder.GetSize(mount, design),
        };
        var barrelPositions = Enumerable.Range(0, armament.BarrelCount)
            .Select(i => GetBarrelPosition(i, armament.BarrelCount, mount, size.BarrelSpacing))
            .ToImmutableArray();
        return new(BuildMesh(isLowDetail: false), BuildMesh(isLowDetail: true), barrelPositions, size.Length, armament.Cannon);

        Mesh BuildMesh(bool isLowDetail) => CreateBuilder(design, size, isLowDetail).BuildBarrels(barrelPositions);
    }

    private static CannonBuilder CreateBuilder(VehicleDesign design, CannonSize size, bool isLowDetail) => design.Armament.Cannon switch
    {
        CannonKind.Rotary => new RotaryCannonBuilder(design, size, isLowDetail),
        CannonKind.Laser => new LaserCannonBuilder(design, size, isLowDetail),
        _ => new GunBuilder(design, size, isLowDetail),
    };

    /// <summary>Returns the position of a barrel. Barrels on arms are above each other, others side by side or in a square.</summary>
    private static Vector3 GetBarrelPosition(int barrelIndex, int barrelCount, GunMount mount, float spacing)
    {
        if (mount.ArmCount == 2)
        {
            // the right arm gets the first barrel, the left one the second, and so on
            var isOnRight = barrelIndex % 2 == 0;
            var armBarrelCount = isOnRight ? (barrelCount + 1) / 2 : barrelCount / 2;
            return new(isOnRight ? mount.ArmOffset : -mount.ArmOffset, (barrelIndex / 2 - (armBarrelCount - 1) / 2f) * spacing, 0);
        }
        if (barrelCount == 4)
        {
            var (column, row) = (barrelIndex % 2, barrelIndex / 2);
            return new((column - 0.5f) * spacing, (0.5f - row) * spacing, 0);
        }
        return new((barrelIndex - (barrelCount - 1) / 2f) * spacing, 0, 0);
    }

    /// <summary>Builds the barrels. Each has its own joint, beginning with 1, because it recoils or turns.</summary>
    private Mesh BuildBarrels(ImmutableArray<Vector3> positions)
    {
        Mesh.HasUndersides = true;
        for (var i = 0; i < positions.Length; i++)
        {
            AddCradle(positions[i]);
            Mesh.WithJoint(i + 1, () =>
            {
                if (IsLowDetail) AddSimpleBarrel(positions[i]);
                else AddBarrel(positions[i]);
            });
        }
        AmbientOcclusion.Bake(Mesh.Vertices, maxDistance: 0.8f, hasGround: false);
        // positions in a mesh are relative to the joint that they follow
        foreach (ref var vertex in CollectionsMarshal.AsSpan(Mesh.Vertices))
            if (vertex.Joint > 0) vertex.Position -= positions[vertex.Joint - 1];
        return Mesh.ToMesh();
    }

    /// <summary>Adds the cradle of a barrel, which stays in place when the barrel recoils.</summary>
    private void AddCradle(Vector3 position) => UseSecondaryPaint().AddBox(position + new Vector3(0, 0, Length * 0.03f),
        new(BarrelRadius * 3, BarrelRadius * 3, Length * 0.16f), bevel: IsLowDetail ? 0 : BarrelRadius * 0.4f);

    private void AddSimpleBarrel(Vector3 position)
    {
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        AddTube(position, sideCount: 4, new Ring(Distance: 0, Radius: 1.6f), new(1, 1.1f));
    }

    protected abstract void AddBarrel(Vector3 position);

    /// <summary>Adds a round part of a barrel.</summary>
    /// <param name="relativeRings">Rings along the part: fractions of the barrel's length, and multiples of its radius.</param>
    protected void AddTube(Vector3 position, int sideCount, params Ring[] relativeRings) =>
        Mesh.AddLathe(position, Vector3.UnitZ, sideCount, ToMetres(relativeRings));

    protected Ring[] ToMetres(IEnumerable<Ring> relativeRings) =>
        [.. relativeRings.Select(ring => new Ring(ring.Distance * Length, ring.Radius * BarrelRadius, ring.Color))];

    /// <summary>Adds the opening or the lens at the end of a barrel.</summary>
    protected void AddMuzzleDisc(Vector3 position, float relativeRadius, int sideCount) =>
        Mesh.AddDisc(position + Vector3.UnitZ * (Length + 0.004f), Vector3.UnitZ, BarrelRadius * relativeRadius, sideCount);
}
