using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>Measures of a cannon in metres.</summary>
internal readonly record struct CannonSize(float Length, float BarrelRadius, float BarrelSpacing);

/// <summary>The base class that builds the barrels of a cannon, which point along z.</summary>
internal abstract class CannonBuilder(VehicleDesign design, CannonSize size, bool isLowDetail)
    : ModelBuilder(design, VehiclePaints.GetPaints(design), isLowDetail)
{
    public CannonSize Size { get; } = size;
    protected float Length => Size.Length;
    protected float BarrelRadius => Size.BarrelRadius;

    /// <summary>Builds the barrels. Each has its own joint, beginning with 1, because it recoils or turns.</summary>
    public Mesh BuildBarrels(ImmutableArray<Vector3> positions)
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
        MakeRelativeToJoints(positions);
        return Mesh.ToMesh();
    }

    /// <summary>Positions in a finished mesh are relative to the joint that they follow.</summary>
    private void MakeRelativeToJoints(ImmutableArray<Vector3> barrelPositions)
    {
        foreach (ref var vertex in CollectionsMarshal.AsSpan(Mesh.Vertices))
            if (vertex.Joint > 0) vertex.Position -= barrelPositions[vertex.Joint - 1];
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

    protected void AddMuzzleDisc(Vector3 position, float relativeRadius, int sideCount) =>
        Mesh.AddDisc(position + Vector3.UnitZ * (Length + 0.004f), Vector3.UnitZ, BarrelRadius * relativeRadius, sideCount);
}
