using System.Runtime.InteropServices;

namespace Fenwaith.Content;

public sealed partial class VehicleBuilder
{
    private GunMount _mount;
    private Vector3 _mountPosition;
    private readonly List<Vector3> _tubePositions = [];
    private byte _tubeJoint;

    private Armament Armament => _design.Armament;

    /// <summary>Sets the position and size of the mount for the cannon, which is a separate model.</summary>
    private void SetMount(Vector3 position, float length, float calibre, float armOffset = 0)
    {
        _mountPosition = position;
        _mount = new(length, calibre, armOffset);
    }

    /// <summary>Builds a cannon for a mount. Its barrels point along z.</summary>
    internal static CannonShape BuildCannon(Armament armament, bool isElite, GunMount mount)
    {
        var design = new VehicleDesign(VehicleKind.Tracked, armament, isElite);
        var tierFraction = design.TierFraction;
        // Guns that fire slowly are thick and long; guns that fire quickly are short.
        var (length, calibre, spacing) = armament.Cannon switch
        {
            CannonKind.Rotary => (mount.Length * 0.72f, mount.Calibre * 1.2f, 4.3f),
            CannonKind.Laser => (mount.Length * 0.85f, mount.Calibre * 1.2f, 3.3f),
            _ => (mount.Length * float.Lerp(0.94f, 1.06f, tierFraction), mount.Calibre * (armament.BarrelCount == 1 ? 1.12f : 1), 3.7f),
        };
        var barrelPositions = Enumerable.Range(0, armament.BarrelCount)
            .Select(i => GetBarrelPosition(i, armament.BarrelCount, mount, calibre * spacing))
            .ToImmutableArray();
        return new(BuildBarrels(isLowDetail: false), BuildBarrels(isLowDetail: true), barrelPositions, length, armament.Cannon);

        Mesh BuildBarrels(bool isLowDetail)
        {
            var builder = new VehicleBuilder(design, isLowDetail);
            builder._mesh.HasUndersides = true;
            for (var i = 0; i < barrelPositions.Length; i++)
                builder.AddBarrel(armament.Cannon, barrelPositions[i], (byte)(i + 1), length, calibre);
            AmbientOcclusion.Bake(builder._mesh.Vertices, maxDistance: 0.8f, hasGround: false);
            foreach (ref var vertex in CollectionsMarshal.AsSpan(builder._mesh.Vertices))
                if (vertex.Joint > 0) vertex.Position -= barrelPositions[vertex.Joint - 1];
            return builder._mesh.ToMesh();
        }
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

    private void AddBarrel(CannonKind kind, Vector3 position, byte joint, float length, float barrelRadius)
    {
        _mesh.Joint = 0;
        UseSecondaryPaint(); // the cradle stays in place when the barrel recoils
        var bevel = _isLowDetail ? 0 : barrelRadius * 0.4f;
        _mesh.AddBox(position + new Vector3(0, 0, length * 0.03f), new(barrelRadius * 3, barrelRadius * 3, length * 0.16f), bevel);
        _mesh.Joint = joint;
        if (_isLowDetail)
        {
            _mesh.UsePaint(VehiclePaints.Gunmetal);
            _mesh.AddLathe(position, Vector3.UnitZ, 4, new Vector2(0, barrelRadius * 1.6f), new(length, barrelRadius * 1.1f));
        }
        else if (kind == CannonKind.Rotary) AddRotaryBarrel(position, length, barrelRadius);
        else if (kind == CannonKind.Laser) AddLaserBarrel(position, length, barrelRadius);
        else AddGunBarrel(position, length, barrelRadius);
    }

    private void AddGunBarrel(Vector3 position, float length, float barrelRadius)
    {
        _mesh.UsePaint(VehiclePaints.Gunmetal);
        var coloredRingCount = _design.Nation == 3 ? 2 : 1; // number of rings in the second colour
        _mesh.AddLathe(position, Vector3.UnitZ, 6, i => i < coloredRingCount ? _paints.Secondary : null, _design.Nation switch
        {
            1 => // plain tube with a bulb
            [
                new(0, barrelRadius * 1.8f), new(length * 0.34f, barrelRadius * 1.5f), new(length * 0.36f, barrelRadius),
                new(length * 0.82f, barrelRadius * 0.95f), new(length * 0.85f, barrelRadius * 1.55f), new(length, barrelRadius * 1.4f),
            ],
            2 => // slim tube with a two-chamber muzzle brake
            [
                new(0, barrelRadius * 1.7f), new(length * 0.25f, barrelRadius * 1.7f), new(length * 0.27f, barrelRadius),
                new(length * 0.8f, barrelRadius * 0.85f),
                new(length * 0.82f, barrelRadius * 1.8f), new(length * 0.9f, barrelRadius), new(length * 0.93f, barrelRadius * 1.8f),
                new(length, barrelRadius * 1.6f),
            ],
            _ => // thick sleeve and short muzzle
            [
                new(0, barrelRadius * 1.4f), new(length * 0.1f, barrelRadius * 1.9f), new(length * 0.52f, barrelRadius * 1.9f),
                new(length * 0.56f, barrelRadius * 1.1f), new(length * 0.9f, barrelRadius * 1.1f), new(length * 0.92f, barrelRadius * 1.5f),
                new(length, barrelRadius * 1.5f),
            ],
        });
        _mesh.UsePaint(VehiclePaints.GapColor);
        _mesh.AddDisc(position + Vector3.UnitZ * (length + 0.004f), Vector3.UnitZ, barrelRadius * 0.9f, 6);
    }

    /// <summary>Adds a rotary barrel: six thin tubes in two collars, with the drum of the motor behind them.</summary>
    private void AddRotaryBarrel(Vector3 position, float length, float barrelRadius)
    {
        UseSecondaryPaint();
        _mesh.AddLathe(position, Vector3.UnitZ, 6,
            new Vector2(0, barrelRadius * 1.7f), new(length * 0.06f, barrelRadius * 2.1f), new(length * 0.3f, barrelRadius * 2.1f),
            new(length * 0.34f, barrelRadius * 1.5f));
        for (var i = 0; i < 6; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 6);
            var tubePosition = position + new Vector3(cos, sin, 0) * barrelRadius * 1.2f;
            // alternating colours, so that players can see the tubes turn
            _mesh.UsePaint(i % 2 == 0 ? VehiclePaints.Gunmetal : VehiclePaints.Gunmetal.Shade(1.25f));
            _mesh.AddLathe(tubePosition, Vector3.UnitZ, 4, new Vector2(length * 0.3f, barrelRadius * 0.48f),
                new(length, barrelRadius * 0.48f));
        }
        _mesh.UsePaint(_paints.Accent);
        _mesh.AddLathe(position, Vector3.UnitZ, 6, new Vector2(length * 0.62f, barrelRadius * 1.85f),
            new(length * 0.67f, barrelRadius * 1.85f));
        _mesh.UsePaint(VehiclePaints.Gunmetal);
        _mesh.AddLathe(position, Vector3.UnitZ, 6, new Vector2(length * 0.9f, barrelRadius * 1.85f),
            new(length * 0.95f, barrelRadius * 1.85f));
    }

    /// <summary>Adds a laser barrel: a slim rod with cooling rings that grow towards a lens.</summary>
    private void AddLaserBarrel(Vector3 position, float length, float barrelRadius)
    {
        UseSecondaryPaint();
        _mesh.AddLathe(position, Vector3.UnitZ, 6,
            new Vector2(0, barrelRadius * 1.5f), new(length * 0.3f, barrelRadius * 1.5f), new(length * 0.34f, barrelRadius * 0.8f));
        _mesh.UsePaint(VehiclePaints.Gunmetal);
        _mesh.AddLathe(position, Vector3.UnitZ, 6, new Vector2(length * 0.3f, barrelRadius * 0.7f),
            new(length * 0.86f, barrelRadius * 0.7f));
        for (var i = 0; i < 4; i++)
        {
            var (ringZ, ringRadius) = (length * (0.42f + 0.11f * i), barrelRadius * (1.15f + 0.14f * i));
            _mesh.UsePaint(i == 3 ? _paints.Accent : _paints.Light);
            _mesh.AddLathe(position, Vector3.UnitZ, 6, new Vector2(ringZ, ringRadius), new(ringZ + length * 0.045f, ringRadius));
        }
        _mesh.UsePaint(VehiclePaints.Gunmetal);
        _mesh.AddLathe(position, Vector3.UnitZ, 8,
            new Vector2(length * 0.85f, barrelRadius * 0.9f), new(length * 0.92f, barrelRadius * 1.5f), new(length, barrelRadius * 1.5f));
        _mesh.UseGlow(VehiclePaints.Headlight);
        _mesh.AddDisc(position + Vector3.UnitZ * (length + 0.004f), Vector3.UnitZ, barrelRadius * 1.15f, 8);
    }

    /// <summary>Adds a box of rocket tubes, which is open at the front. Vehicles with only one box carry it on the left.</summary>
    /// <param name="bracketOffset">Offset from the box to the end of its bracket. The largest boxes touch the hull and need none.</param>
    private void AddRocketBox(Vector3 centre, float size, Vector3 bracketOffset = default)
    {
        var armament = Armament;
        if (armament.BoxCount == 1 && !_mesh.IsMirrored) return;
        var cellSize = size / 3;
        var boxSize = new Vector3(armament.ColumnCount * cellSize + 0.1f, armament.RowCount * cellSize + 0.1f, size * 1.7f);
        if (bracketOffset != default && armament.ColumnCount * armament.RowCount < 9)
        {
            _mesh.UsePaint(VehiclePaints.Gunmetal);
            _mesh.AddBox(centre + bracketOffset / 2, Vector3.Max(Vector3.Abs(bracketOffset), new(0.18f, 0.16f, boxSize.Z * 0.4f)));
        }
        UseSecondaryPaint();
        _mesh.AddBox(centre, boxSize, 0.04f);
        _mesh.UsePaint(_paints.Accent);
        _mesh.AddBox(centre + new Vector3(0, 0, -boxSize.Z * 0.18f), new(boxSize.X + 0.03f, boxSize.Y + 0.03f, 0.09f));
        _tubeJoint = _mesh.Joint;
        for (var i = 0; i < armament.ColumnCount * armament.RowCount; i++)
        {
            var tubePosition = centre + new Vector3(GetTubeCell(i) * cellSize, boxSize.Z / 2);
            _tubePositions.Add(Vector3.Transform(tubePosition, _mesh.Transform));
            if (_isLowDetail) continue;
            _mesh.UsePaint(VehiclePaints.GapColor);
            _mesh.AddDisc(tubePosition + Vector3.UnitZ * 0.006f, Vector3.UnitZ, cellSize * 0.44f, 6);
            _mesh.UsePaint(_paints.Light);
            _mesh.AddDisc(tubePosition + Vector3.UnitZ * 0.012f, Vector3.UnitZ, cellSize * 0.2f, 4);
        }
    }

    /// <summary>Returns the position of a tube in its box, in cells from the centre.</summary>
    private Vector2 GetTubeCell(int tubeIndex) =>
        new(tubeIndex % Armament.ColumnCount - (Armament.ColumnCount - 1) / 2f,
            tubeIndex / Armament.ColumnCount - (Armament.RowCount - 1) / 2f);
}
