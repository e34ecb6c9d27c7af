namespace Fenwaith.Content;

/// <summary>
/// Adds the crew's luggage and the nation's emblems. Most of them are at the back, the side that players see of their own vehicle. Moss
/// vehicles carry tarpaulins and cables, Steel vehicles cans and spare armour, and Sand vehicles chests and boards. Large vehicles carry
/// more.
/// </summary>
public sealed partial class VehicleBuilder
{
    private static readonly int[] _sides = [1, -1];

    /// <summary>The vehicle's mesh before anything was attached to it.</summary>
    private Mesh _bareMesh = null!;

    /// <summary>Rear end of the last wheel arch of a wheeled vehicle.</summary>
    private Vector3 _archEnd;

    private bool IsLarge => _design.Tier >= 6;

    /// <summary>Colour of the emblems. It is bright, because the back of a vehicle is often in the shade.</summary>
    private Color EmblemColor => _paints.Trim ?? _paints.Light.Shade(1.2f);

    private void AddLuggage()
    {
        _bareMesh = MeshBuilder.ToMesh([.. _mesh.Vertices.Where(static corner => corner.Thin == 0)]);
        _mesh.HasUndersides = true; // some luggage hangs freely or sticks out over an edge
        _mesh.Joint = Body;
        switch (_design.Kind)
        {
            case VehicleKind.Tracked: AddTankLuggage(); break;
            case VehicleKind.Wheeled: AddCarLuggage(); break;
            case VehicleKind.Walking: AddRobotLuggage(middle: 3.2f, height: 1.2f, arm: 1.29f); break;
            case VehicleKind.Riding: AddRobotLuggage(middle: 2.72f, height: 1.12f, arm: 1.15f); break;
            case VehicleKind.Rolling: AddBallLuggage(); break;
            default: AddFlyerLuggage(); break;
        }
        if (_design.Kind is not (VehicleKind.Tracked or VehicleKind.Wheeled)) // on tracked and wheeled vehicles, luggage covers the engine
        {
            _mesh.Joint = Body;
            Attach(_engineBox.Centre + new Vector3(0, _engineBox.Size.Y, -0.1f), -Vector3.UnitY, Ribs);
        }
        if (!IsLarge) return;
        _mesh.Joint = _tubeJoint;
        var (x, y) = (_tubes.Average(static tube => MathF.Abs(tube.X)), _tubes.Average(static tube => tube.Y));
        foreach (var side in _sides) AttachBehind(side * x, y, () => Emblem(0.42f)); // emblems on the backs of the rocket boxes
    }

    private void AddTankLuggage()
    {
        AttachBehind(0, 1.5f, () => BackLuggage(1.4f));
        // on large tanks, luggage hangs on the armour skirts
        var flank = IsLarge ? 1 : _design.Nation switch { 1 => 1.28f, 2 => 1.43f, _ => 1.4f };
        foreach (var side in _sides)
        {
            AttachBeside(side, flank, IsLarge ? -0.55f : -0.15f, () => SideLuggage(1.6f));
            AttachBehind(side * 1.3f, 0.98f, () => Mark(0.44f)); // marks on the mudguards
            if (IsLarge) Attach(new(side * 1.14f, 3, -2.15f), -Vector3.UnitY, () => Strap(0.95f));
        }
    }

    private void AddCarLuggage()
    {
        if (_design.Nation == 3) AttachBehind(0, 1.76f, () => Tyre(0.3f));
        else AttachBehind(0, 1.93f, () => BackLuggage(1));
        var (crest, spare) = _design.Nation switch { 1 => (1.5f, 1.52f), 2 => (1.76f, 1.43f), _ => (1.62f, 1.6f) };
        foreach (var side in _sides)
        {
            BuildOnSurface(new(side * 1.42f, _archEnd.Y - 0.17f, _archEnd.Z - 0.01f), -Vector3.UnitZ, MudFlap);
            if (IsLarge || side > 0) AttachBeside(side, spare, 0.95f, () => SideLuggage(0.75f));
            else AttachBeside(side, crest, 0, () => Emblem(0.42f));
        }
    }

    /// <summary>Attaches luggage below and above the lamp on a robot's back, like a rucksack.</summary>
    private void AddRobotLuggage(float middle, float height, float arm)
    {
        _mesh.Joint = Turret;
        AttachBehind(0, middle - height * 0.27f, () => BackLuggage(0.9f));
        AttachBehind(0, middle + height * 0.25f, () => SideLuggage(0.8f));
        if (IsLarge) return;
        _mesh.Joint = Gun;
        foreach (var side in _sides) AttachBehind(side * arm, middle - height * 0.14f, () => Emblem(0.4f));
    }

    private void AddBallLuggage()
    {
        foreach (var side in _sides)
        {
            BuildOnSurface(new(side * 0.94f, 2.75f, -0.12f), -Vector3.UnitZ, () => BackLuggage(0.56f)); // luggage below the yoke
            AttachBehind(side * 0.85f, 3, () => Bars(0.15f));
            AttachBeside(side, 2.6f, 0.1f, () => Emblem(0.45f));
        }
    }

    private void AddFlyerLuggage()
    {
        Attach(new(0, 3, -1.7f), -Vector3.UnitY, () => BackLuggage(0.7f));
        AttachBehind(0, 1.09f, () => Emblem(0.26f));
        // emblems on the tail fins
        foreach (var side in _sides) Attach(new(side * 0.7f, 1.5f, -2), new(-side, 0, 0), () => Emblem(0.38f));
    }

    private void AttachBehind(float x, float y, Action thing) => Attach(new(x, y, -6), Vector3.UnitZ, thing);
    private void AttachBeside(int side, float y, float z, Action thing) => Attach(new(side * 6, y, z), new(-side, 0, 0), thing);

    /// <summary>Attaches a part to the first surface that a ray hits, so that the part fits the hulls of all nations.</summary>
    private void Attach(Vector3 from, Vector3 way, Action thing)
    {
        if (_bareMesh.Raycast(from, way, out var normal, out var distance))
            BuildOnSurface(from + way * distance, Vector3.Normalize(normal), thing);
    }

    /// <summary>
    /// Builds a part on a surface. For the part, y points away from the surface, and z points up or, on a roof, forwards.
    /// </summary>
    private void BuildOnSurface(Vector3 at, Vector3 away, Action thing)
    {
        var across = Vector3.Normalize(Vector3.Cross(away, away.Y > 0.97f ? Vector3.UnitZ : Vector3.UnitY));
        var up = Vector3.Cross(across, away);
        // luggage sticks out only by a hand's breadth, because the hit boxes don't include it
        away *= MathF.Min(1, 0.75f / _design.Scale);
        var place = new Matrix4x4(
            across.X, across.Y, across.Z, 0,
            away.X, away.Y, away.Z, 0,
            up.X, up.Y, up.Z, 0,
            at.X, at.Y, at.Z, 1);
        _mesh.At(place, thing);
    }

    private void BackLuggage(float width)
    {
        if (_design.Nation == 1) Tarpaulin(width);
        else if (_design.Nation == 2) Cans(width);
        else Chest(width);
    }

    private void SideLuggage(float length)
    {
        if (_design.Nation == 1) Cable(length);
        else if (_design.Nation == 2) Bricks();
        else Board(length);
    }

    /// <summary>Adds a rolled-up tarpaulin, tied with two straps.</summary>
    private void Tarpaulin(float width)
    {
        _mesh.Use(Paints.Canvas);
        Over(width, 1, hasEnds: true);
        _mesh.Use(_paints.Accent);
        foreach (var side in _sides)
            _mesh.At(Matrix4x4.CreateTranslation(side * width * 0.28f, 0, 0), () => Over(0.07f, 1.12f, hasEnds: false));

        void Over(float length, float size, bool hasEnds)
        {
            Vector2[] line = [new(-0.16f, -0.03f), new(-0.13f, 0.08f), new(0, 0.13f), new(0.13f, 0.08f), new(0.16f, -0.03f)];
            BentStrip(length, hasEnds, [.. line.Select(point => point * size)]);
        }
    }

    /// <summary>
    /// Adds a strip that is bent along a line of points (z, y). The line leads forwards, and the strip's width is along x.
    /// </summary>
    private void BentStrip(float length, bool hasEnds, params Vector2[] line)
    {
        if (hasEnds && _mesh.HasUndersides)
            _mesh.Quad(At(-1, 0), At(-1, line.Length - 1), At(1, line.Length - 1), At(1, 0));
        for (var i = 0; i + 1 < line.Length; i++)
        {
            _mesh.Quad(At(-1, i + 1), At(-1, i), At(1, i), At(1, i + 1));
            if (!hasEnds || i == 0) continue;
            _mesh.Triangle(At(1, 0), At(1, i + 1), At(1, i));
            _mesh.Triangle(At(-1, 0), At(-1, i), At(-1, i + 1));
        }

        Vector3 At(int end, int i) => new(end * length / 2, line[i].Y, line[i].X);
    }

    private void Cans(float width)
    {
        const float apart = 0.33f;
        var cans = (int)MathF.Round(width / apart);
        for (var i = 0; i < cans; i++)
        {
            _mesh.Use(i == 1 ? _paints.Accent : _paints.Second);
            _mesh.Box(new((i - (cans - 1) / 2f) * apart, 0.04f, 0), new(0.28f, 0.16f, 0.34f));
        }
        _mesh.Use(Paints.Gap);
        BentStrip(cans * apart - 0.05f, hasEnds: false, new(-0.03f, 0.127f), new(0.03f, 0.127f));
    }

    private void Chest(float width)
    {
        _mesh.Use(_paints.Second);
        _mesh.Box(new(0, 0.04f, 0), new(width, 0.16f, 0.34f), 0.03f);
        foreach (var side in _sides)
            _mesh.At(Matrix4x4.CreateTranslation(side * width * 0.3f, 0.13f, 0), () => Strap(0.34f));
    }

    /// <summary>Adds a strap across the top of a box of the given length.</summary>
    private void Strap(float length)
    {
        _mesh.Use(_paints.Accent);
        _mesh.WithThinParts(() => _mesh.Box(new(0, -0.05f, 0), new(0.07f, 0.12f, length + 0.03f)));
    }

    /// <summary>Adds a cable that sags between two hooks.</summary>
    private void Cable(float length)
    {
        _mesh.Use(Paints.Canvas);
        Vector2[] line = [new(-0.5f, 0.08f), new(-0.25f, -0.05f), new(0.25f, -0.05f), new(0.5f, 0.08f)];
        for (var i = 0; i + 1 < line.Length; i++)
        {
            _mesh.Quad(On(i, 0.07f), On(i, 0, -0.055f), On(i + 1, 0, -0.055f), On(i + 1, 0.07f));
            _mesh.Quad(On(i, 0, 0.055f), On(i, 0.07f), On(i + 1, 0.07f), On(i + 1, 0, 0.055f));
        }
        _mesh.Use(Paints.Gunmetal);
        foreach (var end in new[] { 0, 3 }) _mesh.Box(On(end, 0.03f), new(0.13f, 0.1f, 0.13f));

        Vector3 On(int i, float y, float z = 0) => new(line[i].X * length, y, line[i].Y + z);
    }

    /// <summary>Adds extra armour plates. They are only decoration.</summary>
    private void Bricks()
    {
        _mesh.Use(_paints.Second);
        foreach (var side in _sides) _mesh.Box(new(side * 0.2f, 0.02f, 0), new(0.35f, 0.1f, 0.31f), taper: 0.88f);
    }

    private void Tyre(float radius)
    {
        _mesh.Use(Paints.Rubber);
        _mesh.Lathe(default, Vector3.UnitY, 8, new Vector2(0, radius), new(0.12f, radius * 0.94f));
        _mesh.Use(_paints.Light);
        _mesh.Dot(new(0, 0.128f, 0), Vector3.UnitY, radius * 0.58f, 8);
        _mesh.Use(Paints.Gap);
        _mesh.Dot(new(0, 0.136f, 0), Vector3.UnitY, radius * 0.2f, 5);
    }

    /// <summary>Adds the cooling ribs of the engine.</summary>
    private void Ribs()
    {
        _mesh.Use(Paints.Gunmetal.Shade(1.35f));
        for (var i = -1; i <= 1; i++) Stripe(0, i * 0.12f, new(0.6f, 0.06f));
    }

    /// <summary>Adds a board that crews lay under wheels that are stuck.</summary>
    private void Board(float length)
    {
        _mesh.Use(_paints.Light);
        _mesh.Box(new(0, 0.02f, 0), new(length, 0.08f, 0.27f));
        _mesh.Use(Paints.Gap);
        for (var i = 0; i < 4; i++) _mesh.Dot(new((i - 1.5f) * length * 0.23f, 0.065f, 0), Vector3.UnitY, 0.075f, 4);
    }

    private void MudFlap()
    {
        _mesh.Use(_paints.Second);
        _mesh.Box(default, new(0.38f, 0.03f, 0.4f));
        _mesh.At(Matrix4x4.CreateTranslation(0, 0.02f, 0), () => Mark(0.36f));
    }

    /// <summary>Adds the nation's emblem, or bars on large vehicles, which have their emblem on the rocket boxes.</summary>
    private void Mark(float size)
    {
        if (IsLarge) Bars(0.32f);
        else Emblem(size);
    }

    /// <summary>Adds slanted bars, from which players behind the vehicle can tell how wide it is.</summary>
    private void Bars(float height)
    {
        _mesh.Use(EmblemColor);
        foreach (var side in _sides) Stripe(side * 0.11f, 0, new(0.12f, height), slant: height * 0.6f);
    }

    private void Stripe(float x, float z, Vector2 size, float slant = 0)
    {
        var (wide, high, lean) = (size.X / 2, size.Y / 2, slant / 2);
        _mesh.WithThinParts(
            () => _mesh.Quad(On(-wide, 1), On(-wide, -1), On(wide, -1), On(wide, 1)));

        Vector3 On(float across, int up) =>
            new(x + across + up * lean, 0.01f, z + up * high);
    }

    /// <summary>Adds the painted emblem of the nation: a leaf, two chevrons or a cog.</summary>
    private void Emblem(float size)
    {
        var above = 0.01f;
        _mesh.Use(EmblemColor);
        switch (_design.Nation)
        {
            case 1:
                Shape(new(0, 0.5f), new(0.28f, 0.12f), new(0.25f, -0.18f), new(0, -0.42f), new(-0.25f, -0.18f), new(-0.28f, 0.12f));
                _mesh.Use(_paints.Second);
                Shape(new(0, 0.3f), new(0.03f, -0.5f), new(-0.03f, -0.5f));
                break;
            case 2:
                foreach (var z in new[] { 0.1f, -0.3f })
                    foreach (var side in _sides)
                        Shape(new(0, z + 0.35f), new(side * 0.45f, z), new(side * 0.45f, z - 0.25f), new(0, z + 0.1f));
                break;
            default:
                Shape(new(0, 0.5f), new(0.5f, 0), new(0, -0.5f), new(-0.5f, 0));
                Shape(new(0.36f, 0.36f), new(0.36f, -0.36f), new(-0.36f, -0.36f), new(-0.36f, 0.36f));
                _mesh.Use(_paints.Second);
                Shape(new(0.14f, 0.14f), new(0.14f, -0.14f), new(-0.14f, -0.14f), new(-0.14f, 0.14f));
                break;
        }

        void Shape(params Vector2[] line)
        {
            var corners = line.Select(point => new Vector3(point.X * size, above, point.Y * size)).ToArray();
            if (line[1].X < 0) Array.Reverse(corners); // puts the points into clockwise order, as seen from outside
            above += 0.005f; // the next shape is slightly above this one
            _mesh.WithThinParts(() =>
            {
                for (var i = 1; i + 1 < corners.Length; i++) _mesh.Triangle(corners[0], corners[i + 1], corners[i]);
            });
        }
    }
}
