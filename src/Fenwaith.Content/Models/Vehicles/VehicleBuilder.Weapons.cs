using System.Runtime.InteropServices;

namespace Fenwaith.Content;

public sealed partial class VehicleBuilder
{
    private GunMount _mount;
    private Vector3 _mountPosition;
    private readonly List<Vector3> _tubes = [];
    private byte _tubeJoint;

    private Armament Armament => _design.Armament;

    /// <summary>Sets the position and size of the mount for the cannon, which is a separate model.</summary>
    private void Mount(Vector3 at, float length, float calibre, float apart = 0)
    {
        _mountPosition = at;
        _mount = new(length, calibre, apart);
    }

    /// <summary>Builds a cannon for a mount. Its barrels point along z.</summary>
    internal static CannonShape MakeCannon(Armament arms, bool isElite, GunMount mount)
    {
        var design = new VehicleDesign(VehicleKind.Tracked, arms, isElite);
        var grade = design.TierShare;
        // Guns that fire slowly are thick and long; guns that fire quickly are short.
        var (length, calibre, gap) = arms.Cannon switch
        {
            CannonKind.Rotary => (mount.Length * 0.72f, mount.Calibre * 1.2f, 4.3f),
            CannonKind.Laser => (mount.Length * 0.85f, mount.Calibre * 1.2f, 3.3f),
            _ => (mount.Length * float.Lerp(0.94f, 1.06f, grade), mount.Calibre * (arms.Barrels == 1 ? 1.12f : 1), 3.7f),
        };
        var barrels = Enumerable.Range(0, arms.Barrels)
            .Select(i => GetBarrelPosition(i, arms.Barrels, mount, calibre * gap))
            .ToImmutableArray();
        return new(Build(isFar: false), Build(isFar: true), barrels, length, arms.Cannon);

        Mesh Build(bool isFar)
        {
            var shop = new VehicleBuilder(design, isFar);
            shop._mesh.HasUndersides = true;
            for (var i = 0; i < barrels.Length; i++)
                shop.Barrel(arms.Cannon, barrels[i], (byte)(i + 1), length, calibre);
            AmbientOcclusion.Bake(shop._mesh.Vertices, reach: 0.8f, hasGround: false);
            foreach (ref var corner in CollectionsMarshal.AsSpan(shop._mesh.Vertices))
                if (corner.Joint > 0) corner.Position -= barrels[corner.Joint - 1];
            return shop._mesh.ToMesh();
        }
    }

    /// <summary>
    /// Returns the position of a barrel. On a single mount, barrels are side by side, or in a square if there are four. On an arm, they are
    /// above each other.
    /// </summary>
    private static Vector3 GetBarrelPosition(int barrel, int barrels, GunMount mount, float gap)
    {
        if (mount.ArmCount == 2)
        {
            var onArm = (barrels + 1 - barrel % 2) / 2;
            return new(barrel % 2 == 0 ? mount.ArmOffset : -mount.ArmOffset, (barrel / 2 - (onArm - 1) / 2f) * gap, 0);
        }
        if (barrels == 4) return new((barrel % 2 - 0.5f) * gap, (0.5f - barrel / 2) * gap, 0);
        return new((barrel - (barrels - 1) / 2f) * gap, 0, 0);
    }

    private void Barrel(CannonKind kind, Vector3 at, byte joint, float length, float r)
    {
        _mesh.Joint = 0;
        Second(); // the cradle stays in place when the barrel recoils
        var bevel = _isFar ? 0 : r * 0.4f;
        _mesh.Box(at + new Vector3(0, 0, length * 0.03f), new(r * 3, r * 3, length * 0.16f), bevel);
        _mesh.Joint = joint;
        if (_isFar)
        {
            _mesh.Use(Paints.Gunmetal);
            _mesh.Lathe(at, Vector3.UnitZ, 4, new Vector2(0, r * 1.6f), new(length, r * 1.1f));
        }
        else if (kind == CannonKind.Rotary) RotaryBarrel(at, length, r);
        else if (kind == CannonKind.Laser) LaserBarrel(at, length, r);
        else GunBarrel(at, length, r);
    }

    private void GunBarrel(Vector3 at, float length, float r)
    {
        _mesh.Use(Paints.Gunmetal);
        var sleeve = _design.Nation == 3 ? 2 : 1; // number of rings in the second colour
        _mesh.Lathe(at, Vector3.UnitZ, 6, i => i < sleeve ? _paints.Second : null, _design.Nation switch
        {
            1 => // plain tube with a bulb
            [
                new(0, r * 1.8f), new(length * 0.34f, r * 1.5f), new(length * 0.36f, r),
                new(length * 0.82f, r * 0.95f), new(length * 0.85f, r * 1.55f), new(length, r * 1.4f),
            ],
            2 => // slim tube with a two-chamber muzzle brake
            [
                new(0, r * 1.7f), new(length * 0.25f, r * 1.7f), new(length * 0.27f, r),
                new(length * 0.8f, r * 0.85f),
                new(length * 0.82f, r * 1.8f), new(length * 0.9f, r), new(length * 0.93f, r * 1.8f),
                new(length, r * 1.6f),
            ],
            _ => // thick sleeve and short muzzle
            [
                new(0, r * 1.4f), new(length * 0.1f, r * 1.9f), new(length * 0.52f, r * 1.9f),
                new(length * 0.56f, r * 1.1f), new(length * 0.9f, r * 1.1f), new(length * 0.92f, r * 1.5f),
                new(length, r * 1.5f),
            ],
        });
        _mesh.Use(Paints.Gap);
        _mesh.Dot(at + Vector3.UnitZ * (length + 0.004f), Vector3.UnitZ, r * 0.9f, 6);
    }

    /// <summary>Adds a rotary barrel: six thin tubes in two collars, with the drum of the motor behind them.</summary>
    private void RotaryBarrel(Vector3 at, float length, float r)
    {
        Second();
        _mesh.Lathe(at, Vector3.UnitZ, 6,
            new Vector2(0, r * 1.7f), new(length * 0.06f, r * 2.1f), new(length * 0.3f, r * 2.1f),
            new(length * 0.34f, r * 1.5f));
        for (var i = 0; i < 6; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / 6);
            var tube = at + new Vector3(cosine, sine, 0) * r * 1.2f;
            // alternating colours, so that players can see the tubes turn
            _mesh.Use(i % 2 == 0 ? Paints.Gunmetal : Paints.Gunmetal.Shade(1.25f));
            _mesh.Lathe(tube, Vector3.UnitZ, 4, new Vector2(length * 0.3f, r * 0.48f),
                new(length, r * 0.48f));
        }
        _mesh.Use(_paints.Accent);
        _mesh.Lathe(at, Vector3.UnitZ, 6, new Vector2(length * 0.62f, r * 1.85f),
            new(length * 0.67f, r * 1.85f));
        _mesh.Use(Paints.Gunmetal);
        _mesh.Lathe(at, Vector3.UnitZ, 6, new Vector2(length * 0.9f, r * 1.85f),
            new(length * 0.95f, r * 1.85f));
    }

    /// <summary>Adds a laser barrel: a slim rod with cooling rings that grow towards a lens.</summary>
    private void LaserBarrel(Vector3 at, float length, float r)
    {
        Second();
        _mesh.Lathe(at, Vector3.UnitZ, 6,
            new Vector2(0, r * 1.5f), new(length * 0.3f, r * 1.5f), new(length * 0.34f, r * 0.8f));
        _mesh.Use(Paints.Gunmetal);
        _mesh.Lathe(at, Vector3.UnitZ, 6, new Vector2(length * 0.3f, r * 0.7f),
            new(length * 0.86f, r * 0.7f));
        for (var i = 0; i < 4; i++)
        {
            var (from, radius) = (length * (0.42f + 0.11f * i), r * (1.15f + 0.14f * i));
            _mesh.Use(i == 3 ? _paints.Accent : _paints.Light);
            _mesh.Lathe(at, Vector3.UnitZ, 6, new Vector2(from, radius), new(from + length * 0.045f, radius));
        }
        _mesh.Use(Paints.Gunmetal);
        _mesh.Lathe(at, Vector3.UnitZ, 8,
            new Vector2(length * 0.85f, r * 0.9f), new(length * 0.92f, r * 1.5f), new(length, r * 1.5f));
        _mesh.UseGlow(Paints.Headlight);
        _mesh.Dot(at + Vector3.UnitZ * (length + 0.004f), Vector3.UnitZ, r * 1.15f, 8);
    }

    /// <summary>Adds a box of rocket tubes, which is open at the front. Vehicles with only one box carry it on the left.</summary>
    /// <param name="inwards">Offset from the box to the end of its bracket. The largest boxes touch the hull and need none.</param>
    private void RocketBox(Vector3 centre, float size, Vector3 inwards = default)
    {
        var arms = Armament;
        if (arms.Boxes == 1 && !_mesh.IsMirrored) return;
        var cell = size / 3;
        var box = new Vector3(arms.Columns * cell + 0.1f, arms.Rows * cell + 0.1f, size * 1.7f);
        if (inwards != default && arms.Columns * arms.Rows < 9)
        {
            _mesh.Use(Paints.Gunmetal);
            _mesh.Box(centre + inwards / 2, Vector3.Max(Vector3.Abs(inwards), new(0.18f, 0.16f, box.Z * 0.4f)));
        }
        Second();
        _mesh.Box(centre, box, 0.04f);
        _mesh.Use(_paints.Accent);
        _mesh.Box(centre + new Vector3(0, 0, -box.Z * 0.18f), new(box.X + 0.03f, box.Y + 0.03f, 0.09f));
        _tubeJoint = _mesh.Joint;
        for (var i = 0; i < arms.Columns * arms.Rows; i++)
        {
            var at = centre + new Vector3(GetTubeCell(i) * cell, box.Z / 2);
            _tubes.Add(Vector3.Transform(at, _mesh.Transform));
            if (_isFar) continue;
            _mesh.Use(Paints.Gap);
            _mesh.Dot(at + Vector3.UnitZ * 0.006f, Vector3.UnitZ, cell * 0.44f, 6);
            _mesh.Use(_paints.Light);
            _mesh.Dot(at + Vector3.UnitZ * 0.012f, Vector3.UnitZ, cell * 0.2f, 4);
        }
    }

    /// <summary>Returns the position of a tube in its box, in cells from the centre.</summary>
    private Vector2 GetTubeCell(int tube) =>
        new(tube % Armament.Columns - (Armament.Columns - 1) / 2f, tube / Armament.Columns - (Armament.Rows - 1) / 2f);
}
