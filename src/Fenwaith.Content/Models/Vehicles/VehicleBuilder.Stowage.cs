namespace Fenwaith.Content;

/// <summary>
/// Adds the crew's luggage and the nation's emblems. Most of them are at the back, the side that players see of their own vehicle. Moss
/// vehicles carry tarpaulins and cables, Steel vehicles cans and spare armour, and Sand vehicles chests and boards. Large vehicles carry
/// more.
/// </summary>
public sealed partial class VehicleBuilder
{
    private static readonly int[] _sideSigns = [1, -1];

    /// <summary>The vehicle's mesh without luggage and emblems.</summary>
    private Mesh _bareMesh = null!;

    /// <summary>Rear end of the last wheel arch of a wheeled vehicle.</summary>
    private Vector3 _wheelArchEnd;

    private bool IsLarge => _design.Tier >= 6;

    /// <summary>Colour of the emblems. It is bright, because the back of a vehicle is often in the shade.</summary>
    private Color EmblemColor => _paints.Trim ?? _paints.Light.Shade(1.2f);

    private void AddLuggage()
    {
        _bareMesh = MeshBuilder.ToMesh([.. _mesh.Vertices.Where(static corner => corner.ThinFlag == 0)]);
        _mesh.HasUndersides = true; // luggage needs undersides, because some of it hangs freely or sticks out over an edge
        _mesh.Joint = BodyJoint;
        switch (_design.Kind)
        {
            case VehicleKind.Tracked: AddTankLuggage(); break;
            case VehicleKind.Wheeled: AddCarLuggage(); break;
            case VehicleKind.Walking: AddRobotLuggage(centreHeight: 3.2f, height: 1.2f, armX: 1.29f); break;
            case VehicleKind.Riding: AddRobotLuggage(centreHeight: 2.72f, height: 1.12f, armX: 1.15f); break;
            case VehicleKind.Rolling: AddBallLuggage(); break;
            default: AddFlyerLuggage(); break;
        }
        // tracked and wheeled vehicles have no cooling ribs, because their engine is covered with luggage
        if (_design.Kind is not (VehicleKind.Tracked or VehicleKind.Wheeled))
        {
            _mesh.Joint = BodyJoint;
            AttachPart(_engineBox.Centre + new Vector3(0, _engineBox.Size.Y, -0.1f), -Vector3.UnitY, AddCoolingRibs);
        }
        if (!IsLarge) return;
        _mesh.Joint = _tubeJoint;
        var (x, y) = (_tubePositions.Average(static tube => MathF.Abs(tube.X)), _tubePositions.Average(static tube => tube.Y));
        foreach (var side in _sideSigns) AttachToBack(side * x, y, () => AddEmblem(0.42f)); // emblems on the backs of the rocket boxes
    }

    private void AddTankLuggage()
    {
        AttachToBack(0, 1.5f, () => AddBackLuggage(1.4f));
        // on large tanks, luggage hangs on the armour skirts
        var sideHeight = IsLarge ? 1 : _design.Nation switch { 1 => 1.28f, 2 => 1.43f, _ => 1.4f };
        foreach (var side in _sideSigns)
        {
            AttachToSide(side, sideHeight, IsLarge ? -0.55f : -0.15f, () => AddSideLuggage(1.6f));
            AttachToBack(side * 1.3f, 0.98f, () => AddMark(0.44f)); // marks on the mudguards
            if (IsLarge) AttachPart(new(side * 1.14f, 3, -2.15f), -Vector3.UnitY, () => AddStrap(0.95f));
        }
    }

    private void AddCarLuggage()
    {
        if (_design.Nation == 3) AttachToBack(0, 1.76f, () => AddSpareTyre(0.3f));
        else AttachToBack(0, 1.93f, () => AddBackLuggage(1));
        var (emblemHeight, luggageHeight) = _design.Nation switch { 1 => (1.5f, 1.52f), 2 => (1.76f, 1.43f), _ => (1.62f, 1.6f) };
        foreach (var side in _sideSigns)
        {
            BuildOnSurface(new(side * 1.42f, _wheelArchEnd.Y - 0.17f, _wheelArchEnd.Z - 0.01f), -Vector3.UnitZ, AddMudFlap);
            if (IsLarge || side > 0) AttachToSide(side, luggageHeight, 0.95f, () => AddSideLuggage(0.75f));
            else AttachToSide(side, emblemHeight, 0, () => AddEmblem(0.42f));
        }
    }

    /// <summary>Attaches luggage below and above the lamp on a robot's back, like a rucksack.</summary>
    private void AddRobotLuggage(float centreHeight, float height, float armX)
    {
        _mesh.Joint = TurretJoint;
        AttachToBack(0, centreHeight - height * 0.27f, () => AddBackLuggage(0.9f));
        AttachToBack(0, centreHeight + height * 0.25f, () => AddSideLuggage(0.8f));
        if (IsLarge) return;
        _mesh.Joint = GunJoint;
        foreach (var side in _sideSigns) AttachToBack(side * armX, centreHeight - height * 0.14f, () => AddEmblem(0.4f));
    }

    private void AddBallLuggage()
    {
        foreach (var side in _sideSigns)
        {
            // luggage on the back of the fork
            BuildOnSurface(new(side * 0.94f, 2.75f, -0.12f), -Vector3.UnitZ, () => AddBackLuggage(0.56f));
            AttachToBack(side * 0.85f, 3, () => AddBars(0.15f));
            AttachToSide(side, 2.6f, 0.1f, () => AddEmblem(0.45f));
        }
    }

    private void AddFlyerLuggage()
    {
        AttachPart(new(0, 3, -1.7f), -Vector3.UnitY, () => AddBackLuggage(0.7f));
        AttachToBack(0, 1.09f, () => AddEmblem(0.26f));
        // emblems on the tail fins
        foreach (var side in _sideSigns) AttachPart(new(side * 0.7f, 1.5f, -2), new(-side, 0, 0), () => AddEmblem(0.38f));
    }

    private void AttachToBack(float x, float y, Action buildPart) => AttachPart(new(x, y, -6), Vector3.UnitZ, buildPart);
    private void AttachToSide(int side, float y, float z, Action buildPart) => AttachPart(new(side * 6, y, z), new(-side, 0, 0), buildPart);

    /// <summary>Attaches a part to the first surface that a ray hits, so that the part fits the hulls of all nations.</summary>
    private void AttachPart(Vector3 origin, Vector3 direction, Action buildPart)
    {
        if (_bareMesh.Raycast(origin, direction, out var normal, out var distance))
            BuildOnSurface(origin + direction * distance, Vector3.Normalize(normal), buildPart);
    }

    /// <summary>
    /// Builds a part on a surface. In the part's own coordinates, y points away from the surface. On a wall, z points up, and on a roof, it
    /// points forwards.
    /// </summary>
    private void BuildOnSurface(Vector3 position, Vector3 normal, Action buildPart)
    {
        var sideAxis = Vector3.Normalize(Vector3.Cross(normal, normal.Y > 0.97f ? Vector3.UnitZ : Vector3.UnitY));
        var upAxis = Vector3.Cross(sideAxis, normal);
        // luggage must not stick out far, because shots pass through it
        normal *= MathF.Min(1, 0.75f / _design.Scale);
        var transform = new Matrix4x4(
            sideAxis.X, sideAxis.Y, sideAxis.Z, 0,
            normal.X, normal.Y, normal.Z, 0,
            upAxis.X, upAxis.Y, upAxis.Z, 0,
            position.X, position.Y, position.Z, 1);
        _mesh.WithTransform(transform, buildPart);
    }

    private void AddBackLuggage(float width)
    {
        if (_design.Nation == 1) AddTarpaulin(width);
        else if (_design.Nation == 2) AddCans(width);
        else AddChest(width);
    }

    private void AddSideLuggage(float length)
    {
        if (_design.Nation == 1) AddCable(length);
        else if (_design.Nation == 2) AddArmourBricks();
        else AddBoard(length);
    }

    /// <summary>Adds a rolled-up tarpaulin, tied with two straps.</summary>
    private void AddTarpaulin(float width)
    {
        _mesh.UsePaint(VehiclePaints.Canvas);
        AddStripOver(width, 1, hasEnds: true);
        _mesh.UsePaint(_paints.Accent);
        foreach (var side in _sideSigns)
            _mesh.WithTransform(Matrix4x4.CreateTranslation(side * width * 0.28f, 0, 0), () => AddStripOver(0.07f, 1.12f, hasEnds: false));

        void AddStripOver(float length, float scale, bool hasEnds)
        {
            Vector2[] profile = [new(-0.16f, -0.03f), new(-0.13f, 0.08f), new(0, 0.13f), new(0.13f, 0.08f), new(0.16f, -0.03f)];
            AddBentStrip(length, hasEnds, [.. profile.Select(point => point * scale)]);
        }
    }

    /// <summary>
    /// Adds a strip that is bent along a line of points (z, y). The line leads forwards, and the strip's width is along x.
    /// </summary>
    private void AddBentStrip(float length, bool hasEnds, params Vector2[] profile)
    {
        if (hasEnds && _mesh.HasUndersides)
            _mesh.AddQuad(GetPoint(-1, 0), GetPoint(-1, profile.Length - 1), GetPoint(1, profile.Length - 1), GetPoint(1, 0));
        for (var i = 0; i + 1 < profile.Length; i++)
        {
            _mesh.AddQuad(GetPoint(-1, i + 1), GetPoint(-1, i), GetPoint(1, i), GetPoint(1, i + 1));
            if (!hasEnds || i == 0) continue;
            _mesh.AddTriangle(GetPoint(1, 0), GetPoint(1, i + 1), GetPoint(1, i));
            _mesh.AddTriangle(GetPoint(-1, 0), GetPoint(-1, i), GetPoint(-1, i + 1));
        }

        Vector3 GetPoint(int side, int i) => new(side * length / 2, profile[i].Y, profile[i].X);
    }

    private void AddCans(float width)
    {
        const float spacing = 0.33f;
        var canCount = (int)MathF.Round(width / spacing);
        for (var i = 0; i < canCount; i++)
        {
            _mesh.UsePaint(i == 1 ? _paints.Accent : _paints.Secondary);
            _mesh.AddBox(new((i - (canCount - 1) / 2f) * spacing, 0.04f, 0), new(0.28f, 0.16f, 0.34f));
        }
        _mesh.UsePaint(VehiclePaints.GapColor);
        AddBentStrip(canCount * spacing - 0.05f, hasEnds: false, new(-0.03f, 0.127f), new(0.03f, 0.127f));
    }

    private void AddChest(float width)
    {
        _mesh.UsePaint(_paints.Secondary);
        _mesh.AddBox(new(0, 0.04f, 0), new(width, 0.16f, 0.34f), 0.03f);
        foreach (var side in _sideSigns)
            _mesh.WithTransform(Matrix4x4.CreateTranslation(side * width * 0.3f, 0.13f, 0), () => AddStrap(0.34f));
    }

    /// <summary>Adds a strap across the top of a box of the given length.</summary>
    private void AddStrap(float length)
    {
        _mesh.UsePaint(_paints.Accent);
        _mesh.WithThinParts(() => _mesh.AddBox(new(0, -0.05f, 0), new(0.07f, 0.12f, length + 0.03f)));
    }

    /// <summary>Adds a cable that sags between two hooks.</summary>
    private void AddCable(float length)
    {
        _mesh.UsePaint(VehiclePaints.Canvas);
        Vector2[] profile = [new(-0.5f, 0.08f), new(-0.25f, -0.05f), new(0.25f, -0.05f), new(0.5f, 0.08f)];
        for (var i = 0; i + 1 < profile.Length; i++)
        {
            _mesh.AddQuad(GetPoint(i, 0.07f), GetPoint(i, 0, -0.055f), GetPoint(i + 1, 0, -0.055f), GetPoint(i + 1, 0.07f));
            _mesh.AddQuad(GetPoint(i, 0, 0.055f), GetPoint(i, 0.07f), GetPoint(i + 1, 0.07f), GetPoint(i + 1, 0, 0.055f));
        }
        _mesh.UsePaint(VehiclePaints.Gunmetal);
        foreach (var hookIndex in new[] { 0, 3 }) _mesh.AddBox(GetPoint(hookIndex, 0.03f), new(0.13f, 0.1f, 0.13f));

        Vector3 GetPoint(int i, float y, float z = 0) => new(profile[i].X * length, y, profile[i].Y + z);
    }

    /// <summary>Adds extra armour plates. They are only decoration.</summary>
    private void AddArmourBricks()
    {
        _mesh.UsePaint(_paints.Secondary);
        foreach (var side in _sideSigns) _mesh.AddBox(new(side * 0.2f, 0.02f, 0), new(0.35f, 0.1f, 0.31f), taper: 0.88f);
    }

    private void AddSpareTyre(float radius)
    {
        _mesh.UsePaint(VehiclePaints.Rubber);
        _mesh.AddLathe(default, Vector3.UnitY, 8, new Vector2(0, radius), new(0.12f, radius * 0.94f));
        _mesh.UsePaint(_paints.Light);
        _mesh.AddDisc(new(0, 0.128f, 0), Vector3.UnitY, radius * 0.58f, 8);
        _mesh.UsePaint(VehiclePaints.GapColor);
        _mesh.AddDisc(new(0, 0.136f, 0), Vector3.UnitY, radius * 0.2f, 5);
    }

    /// <summary>Adds the cooling ribs of the engine.</summary>
    private void AddCoolingRibs()
    {
        _mesh.UsePaint(VehiclePaints.Gunmetal.Shade(1.35f));
        for (var i = -1; i <= 1; i++) AddStripe(0, i * 0.12f, new(0.6f, 0.06f));
    }

    /// <summary>Adds a board that crews lay under wheels that are stuck.</summary>
    private void AddBoard(float length)
    {
        _mesh.UsePaint(_paints.Light);
        _mesh.AddBox(new(0, 0.02f, 0), new(length, 0.08f, 0.27f));
        _mesh.UsePaint(VehiclePaints.GapColor);
        for (var i = 0; i < 4; i++) _mesh.AddDisc(new((i - 1.5f) * length * 0.23f, 0.065f, 0), Vector3.UnitY, 0.075f, 4);
    }

    private void AddMudFlap()
    {
        _mesh.UsePaint(_paints.Secondary);
        _mesh.AddBox(default, new(0.38f, 0.03f, 0.4f));
        _mesh.WithTransform(Matrix4x4.CreateTranslation(0, 0.02f, 0), () => AddMark(0.36f));
    }

    /// <summary>Adds the nation's emblem, or bars on large vehicles, which have their emblem on the rocket boxes.</summary>
    private void AddMark(float size)
    {
        if (IsLarge) AddBars(0.32f);
        else AddEmblem(size);
    }

    /// <summary>Adds slanted bars, from which players behind the vehicle can tell how wide it is.</summary>
    private void AddBars(float height)
    {
        _mesh.UsePaint(EmblemColor);
        foreach (var side in _sideSigns) AddStripe(side * 0.11f, 0, new(0.12f, height), slant: height * 0.6f);
    }

    private void AddStripe(float x, float z, Vector2 size, float slant = 0)
    {
        var (halfWidth, halfHeight, halfSlant) = (size.X / 2, size.Y / 2, slant / 2);
        _mesh.WithThinParts(
            () => _mesh.AddQuad(GetPoint(-halfWidth, 1), GetPoint(-halfWidth, -1), GetPoint(halfWidth, -1), GetPoint(halfWidth, 1)));

        Vector3 GetPoint(float offsetX, int verticalSide) =>
            new(x + offsetX + verticalSide * halfSlant, 0.01f, z + verticalSide * halfHeight);
    }

    /// <summary>Adds the painted emblem of the nation: a leaf, two chevrons or a cog.</summary>
    private void AddEmblem(float size)
    {
        var height = 0.01f;
        _mesh.UsePaint(EmblemColor);
        switch (_design.Nation)
        {
            case 1:
                AddShape(new(0, 0.5f), new(0.28f, 0.12f), new(0.25f, -0.18f), new(0, -0.42f), new(-0.25f, -0.18f), new(-0.28f, 0.12f));
                _mesh.UsePaint(_paints.Secondary);
                AddShape(new(0, 0.3f), new(0.03f, -0.5f), new(-0.03f, -0.5f));
                break;
            case 2:
                foreach (var z in new[] { 0.1f, -0.3f })
                    foreach (var side in _sideSigns)
                        AddShape(new(0, z + 0.35f), new(side * 0.45f, z), new(side * 0.45f, z - 0.25f), new(0, z + 0.1f));
                break;
            default:
                AddShape(new(0, 0.5f), new(0.5f, 0), new(0, -0.5f), new(-0.5f, 0));
                AddShape(new(0.36f, 0.36f), new(0.36f, -0.36f), new(-0.36f, -0.36f), new(-0.36f, 0.36f));
                _mesh.UsePaint(_paints.Secondary);
                AddShape(new(0.14f, 0.14f), new(0.14f, -0.14f), new(-0.14f, -0.14f), new(-0.14f, 0.14f));
                break;
        }

        void AddShape(params Vector2[] outline)
        {
            var corners = outline.Select(point => new Vector3(point.X * size, height, point.Y * size)).ToArray();
            if (outline[1].X < 0) Array.Reverse(corners); // puts the points into clockwise order, as seen from outside
            height += 0.005f; // the next shape is painted slightly above this one, to prevent flickering
            _mesh.WithThinParts(() =>
            {
                for (var i = 1; i + 1 < corners.Length; i++) _mesh.AddTriangle(corners[0], corners[i + 1], corners[i]);
            });
        }
    }
}
