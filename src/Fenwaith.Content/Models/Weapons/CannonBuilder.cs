using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>Builds cannons for a certain mount. Their barrels point along z.</summary>
internal sealed class CannonBuilder : ModelBuilder
{
    private readonly CannonKind _kind;
    private readonly float _length, _barrelRadius;

    private CannonBuilder(VehicleDesign design, float length, float barrelRadius, bool isLowDetail)
        : base(design, VehiclePaints.GetPaints(design), isLowDetail)
    {
        (_kind, _length, _barrelRadius) = (design.Armament.Cannon, length, barrelRadius);
        Mesh.HasUndersides = true;
    }

    public static CannonShape BuildCannon(Armament armament, bool isElite, GunMount mount)
    {
        var design = new VehicleDesign(VehicleKind.Tracked, armament, isElite);
        // Guns that fire slowly are thick and long; guns that fire quickly are short.
        var (length, barrelRadius, relativeSpacing) = armament.Cannon switch
        {
            CannonKind.Rotary => (mount.Length * 0.72f, mount.Calibre * 1.2f, 4.3f),
            CannonKind.Laser => (mount.Length * 0.85f, mount.Calibre * 1.2f, 3.3f),
            _ => (mount.Length * float.Lerp(0.94f, 1.06f, design.TierFraction),
                mount.Calibre * (armament.BarrelCount == 1 ? 1.12f : 1), 3.7f),
        };
        var barrelPositions = Enumerable.Range(0, armament.BarrelCount)
            .Select(i => GetBarrelPosition(i, armament.BarrelCount, mount, barrelRadius * relativeSpacing))
            .ToImmutableArray();
        return new(BuildMesh(isLowDetail: false), BuildMesh(isLowDetail: true), barrelPositions, length, armament.Cannon);

        Mesh BuildMesh(bool isLowDetail) =>
            new CannonBuilder(design, length, barrelRadius, isLowDetail).BuildBarrels(barrelPositions);
    }

    /// <summary>
    /// Returns the position of a barrel. On a single mount, barrels are side by side, or in a square if there are four. On an arm, they are
    /// above each other.
    /// </summary>
    private static Vector3 GetBarrelPosition(int barrelIndex, int barrelCount, GunMount mount, float spacing)
    {
        if (mount.ArmCount == 2)
        {
            var armBarrelCount = (barrelCount + 1 - barrelIndex % 2) / 2;
            return new(barrelIndex % 2 == 0 ? mount.ArmOffset : -mount.ArmOffset,
                (barrelIndex / 2 - (armBarrelCount - 1) / 2f) * spacing, 0);
        }
        if (barrelCount == 4) return new((barrelIndex % 2 - 0.5f) * spacing, (0.5f - barrelIndex / 2) * spacing, 0);
        return new((barrelIndex - (barrelCount - 1) / 2f) * spacing, 0, 0);
    }

    /// <summary>Builds the barrels. Each has its own joint, beginning with 1, because it recoils or turns.</summary>
    private Mesh BuildBarrels(ImmutableArray<Vector3> positions)
    {
        for (var i = 0; i < positions.Length; i++)
        {
            Mesh.Joint = 0;
            AddCradle(positions[i]);
            Mesh.Joint = (byte)(i + 1);
            AddBarrel(positions[i]);
        }
        AmbientOcclusion.Bake(Mesh.Vertices, maxDistance: 0.8f, hasGround: false);
        foreach (ref var vertex in CollectionsMarshal.AsSpan(Mesh.Vertices))
            if (vertex.Joint > 0) vertex.Position -= positions[vertex.Joint - 1];
        return Mesh.ToMesh();
    }

    /// <summary>Adds the cradle of a barrel, which stays in place when the barrel recoils.</summary>
    private void AddCradle(Vector3 position) => UseSecondaryPaint().AddBox(position + new Vector3(0, 0, _length * 0.03f),
        new(_barrelRadius * 3, _barrelRadius * 3, _length * 0.16f), bevel: IsLowDetail ? 0 : _barrelRadius * 0.4f);

    private void AddBarrel(Vector3 position)
    {
        if (IsLowDetail)
        {
            Mesh.UsePaint(VehiclePaints.Gunmetal);
            AddTube(position, 4, new(0, 1.6f), new(1, 1.1f));
        }
        else if (_kind == CannonKind.Rotary) AddRotaryBarrel(position);
        else if (_kind == CannonKind.Laser) AddLaserBarrel(position);
        else AddGunBarrel(position);
    }

    private void AddGunBarrel(Vector3 position)
    {
        var coloredRingCount = Design.Nation == 3 ? 2 : 1; // number of rings in the second colour
        Vector2[] profile = Design.Nation switch
        {
            1 => // plain tube with a bulb
                [new(0, 1.8f), new(0.34f, 1.5f), new(0.36f, 1), new(0.82f, 0.95f), new(0.85f, 1.55f), new(1, 1.4f)],
            2 => // slim tube with a two-chamber muzzle brake
            [
                new(0, 1.7f), new(0.25f, 1.7f), new(0.27f, 1), new(0.8f, 0.85f),
                new(0.82f, 1.8f), new(0.9f, 1), new(0.93f, 1.8f), new(1, 1.6f),
            ],
            _ => // thick sleeve and short muzzle
            [
                new(0, 1.4f), new(0.1f, 1.9f), new(0.52f, 1.9f), new(0.56f, 1.1f),
                new(0.9f, 1.1f), new(0.92f, 1.5f), new(1, 1.5f),
            ],
        };
        Mesh.UsePaint(VehiclePaints.Gunmetal)
            .AddLathe(position, Vector3.UnitZ, 6, i => i < coloredRingCount ? Paints.Secondary : null, ToMetres(profile));
        Mesh.UsePaint(VehiclePaints.GapColor);
        AddMuzzleDisc(position, 0.9f, 6);
    }

    /// <summary>Adds a rotary barrel: six thin tubes in two collars, with the drum of the motor behind them.</summary>
    private void AddRotaryBarrel(Vector3 position)
    {
        const float collarRadius = 1.85f;
        UseSecondaryPaint();
        AddTube(position, 6, new(0, 1.7f), new(0.06f, 2.1f), new(0.3f, 2.1f), new(0.34f, 1.5f));
        for (var i = 0; i < 6; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 6);
            // alternating colours, so that players can see the tubes turn
            Mesh.UsePaint(i % 2 == 0 ? VehiclePaints.Gunmetal : VehiclePaints.Gunmetal.Shade(1.25f));
            AddTube(position + new Vector3(cos, sin, 0) * _barrelRadius * 1.2f, 4, new(0.3f, 0.48f), new(1, 0.48f));
        }
        Mesh.UsePaint(Paints.Accent);
        AddTube(position, 6, new(0.62f, collarRadius), new(0.67f, collarRadius));
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        AddTube(position, 6, new(0.9f, collarRadius), new(0.95f, collarRadius));
    }

    /// <summary>Adds a laser barrel: a slim rod with cooling rings that grow towards a lens.</summary>
    private void AddLaserBarrel(Vector3 position)
    {
        const int ringCount = 4;
        UseSecondaryPaint();
        AddTube(position, 6, new(0, 1.5f), new(0.3f, 1.5f), new(0.34f, 0.8f));
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        AddTube(position, 6, new(0.3f, 0.7f), new(0.86f, 0.7f));
        for (var i = 0; i < ringCount; i++)
        {
            var (ringZ, ringRadius) = (_length * (0.42f + 0.11f * i), _barrelRadius * (1.15f + 0.14f * i));
            Mesh.UsePaint(i == ringCount - 1 ? Paints.Accent : Paints.Light)
                .AddLathe(position, Vector3.UnitZ, 6, new Vector2(ringZ, ringRadius), new(ringZ + _length * 0.045f, ringRadius));
        }
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        AddTube(position, 8, new(0.85f, 0.9f), new(0.92f, 1.5f), new(1, 1.5f));
        Mesh.UseGlow(VehiclePaints.Headlight);
        AddMuzzleDisc(position, 1.15f, 8);
    }

    /// <summary>Adds a round part of a barrel. Its profile is relative, see <see cref="ToMetres"/>.</summary>
    private void AddTube(Vector3 position, int sideCount, params Vector2[] profile) =>
        Mesh.AddLathe(position, Vector3.UnitZ, sideCount, ToMetres(profile));

    /// <summary>Adds the opening or the lens at the end of a barrel.</summary>
    private void AddMuzzleDisc(Vector3 position, float relativeRadius, int sideCount) =>
        Mesh.AddDisc(position + Vector3.UnitZ * (_length + 0.004f), Vector3.UnitZ, _barrelRadius * relativeRadius, sideCount);

    /// <summary>Converts a profile whose points are fractions of the barrel's length and multiples of its radius.</summary>
    private Vector2[] ToMetres(Vector2[] relativeProfile) =>
        [.. relativeProfile.Select(point => point * new Vector2(_length, _barrelRadius))];
}
