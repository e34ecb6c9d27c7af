namespace Fenwaith.Content;

/// <summary>
/// Adds the crew's luggage and the nation's emblems to a finished vehicle. Most of them are at the back, the side that players see of their
/// own vehicle. Moss vehicles carry tarpaulins and cables, Steel vehicles cans and spare armour, and Sand vehicles chests and boards. Large
/// vehicles carry more.
/// </summary>
internal sealed class LuggageBuilder(MeshBuilder mesh, VehicleDesign design, VehiclePaints paints)
{
    /// <summary>The sign of the x coordinate on the right side, and on the left.</summary>
    public static readonly ImmutableArray<int> SideSigns = [1, -1];

    /// <summary>The vehicle's solid surfaces without luggage and emblems.</summary>
    private readonly Mesh _surface = MeshBuilder.ToMesh([.. mesh.Vertices.Where(static corner => corner.ThinFlag == 0)]);

    /// <summary>Colour of the emblems. It is bright, because the back of a vehicle is often in the shade.</summary>
    private Color EmblemColor => paints.Trim ?? paints.Light.Shade(1.2f);

    public void AttachToBack(float x, float y, Action buildPart) => AttachPart(new(x, y, -6), Vector3.UnitZ, buildPart);
    public void AttachToSide(int side, float y, float z, Action buildPart) => AttachPart(new(side * 6, y, z), new(-side, 0, 0), buildPart);
    public void AttachFromAbove(float x, float z, Action buildPart) => AttachPart(new(x, 3, z), -Vector3.UnitY, buildPart);

    /// <summary>Attaches a part to the first surface that a ray hits, so that the part fits the hulls of all nations.</summary>
    public void AttachPart(Vector3 origin, Vector3 direction, Action buildPart)
    {
        if (_surface.Raycast(origin, direction, out var normal, out var distance))
            BuildOnSurface(origin + direction * distance, Vector3.Normalize(normal), buildPart);
    }

    /// <summary>
    /// Builds a part on a surface. In the part's own coordinates, y points away from the surface. On a wall, z points up, and on a roof, it
    /// points forwards.
    /// </summary>
    public void BuildOnSurface(Vector3 position, Vector3 normal, Action buildPart)
    {
        var sideAxis = Vector3.Normalize(Vector3.Cross(normal, normal.Y > 0.97f ? Vector3.UnitZ : Vector3.UnitY));
        var upAxis = Vector3.Cross(sideAxis, normal);
        // luggage must not stick out far, because shots pass through it
        normal *= MathF.Min(1, 0.75f / design.Scale);
        var transform = new Matrix4x4(
            sideAxis.X, sideAxis.Y, sideAxis.Z, 0,
            normal.X, normal.Y, normal.Z, 0,
            upAxis.X, upAxis.Y, upAxis.Z, 0,
            position.X, position.Y, position.Z, 1);
        mesh.WithTransform(transform, buildPart);
    }

    public void AddBackLuggage(float width)
    {
        if (design.Nation == 1) AddTarpaulin(width);
        else if (design.Nation == 2) AddCans(width);
        else AddChest(width);
    }

    public void AddSideLuggage(float length)
    {
        if (design.Nation == 1) AddCable(length);
        else if (design.Nation == 2) AddArmourBricks();
        else AddBoard(length);
    }

    /// <summary>Adds a rolled-up tarpaulin, tied with two straps.</summary>
    private void AddTarpaulin(float width)
    {
        mesh.UsePaint(VehiclePaints.Canvas);
        AddStripOver(width, 1, hasEnds: true);
        mesh.UsePaint(paints.Accent);
        foreach (var side in SideSigns)
            mesh.WithTransform(Matrix4x4.CreateTranslation(side * width * 0.28f, 0, 0), () => AddStripOver(0.07f, 1.12f, hasEnds: false));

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
        if (hasEnds && mesh.HasUndersides)
            mesh.AddQuad(GetPoint(-1, 0), GetPoint(-1, profile.Length - 1), GetPoint(1, profile.Length - 1), GetPoint(1, 0));
        for (var i = 0; i + 1 < profile.Length; i++)
        {
            mesh.AddQuad(GetPoint(-1, i + 1), GetPoint(-1, i), GetPoint(1, i), GetPoint(1, i + 1));
            if (!hasEnds || i == 0) continue;
            mesh.AddTriangle(GetPoint(1, 0), GetPoint(1, i + 1), GetPoint(1, i));
            mesh.AddTriangle(GetPoint(-1, 0), GetPoint(-1, i), GetPoint(-1, i + 1));
        }

        Vector3 GetPoint(int side, int i) => new(side * length / 2, profile[i].Y, profile[i].X);
    }

    private void AddCans(float width)
    {
        const float spacing = 0.33f;
        var canCount = (int)MathF.Round(width / spacing);
        for (var i = 0; i < canCount; i++)
        {
            mesh.UsePaint(i == 1 ? paints.Accent : paints.Secondary);
            mesh.AddBox(new((i - (canCount - 1) / 2f) * spacing, 0.04f, 0), new(0.28f, 0.16f, 0.34f));
        }
        mesh.UsePaint(VehiclePaints.GapColor);
        AddBentStrip(canCount * spacing - 0.05f, hasEnds: false, new(-0.03f, 0.127f), new(0.03f, 0.127f));
    }

    private void AddChest(float width)
    {
        mesh.UsePaint(paints.Secondary);
        mesh.AddBox(new(0, 0.04f, 0), new(width, 0.16f, 0.34f), 0.03f);
        foreach (var side in SideSigns)
            mesh.WithTransform(Matrix4x4.CreateTranslation(side * width * 0.3f, 0.13f, 0), () => AddStrap(0.34f));
    }

    /// <summary>Adds a strap across the top of a box of the given length.</summary>
    public void AddStrap(float length)
    {
        mesh.UsePaint(paints.Accent);
        mesh.WithThinParts(() => mesh.AddBox(new(0, -0.05f, 0), new(0.07f, 0.12f, length + 0.03f)));
    }

    /// <summary>Adds a cable that sags between two hooks.</summary>
    private void AddCable(float length)
    {
        mesh.UsePaint(VehiclePaints.Canvas);
        Vector2[] profile = [new(-0.5f, 0.08f), new(-0.25f, -0.05f), new(0.25f, -0.05f), new(0.5f, 0.08f)];
        for (var i = 0; i + 1 < profile.Length; i++)
        {
            mesh.AddQuad(GetPoint(i, 0.07f), GetPoint(i, 0, -0.055f), GetPoint(i + 1, 0, -0.055f), GetPoint(i + 1, 0.07f));
            mesh.AddQuad(GetPoint(i, 0, 0.055f), GetPoint(i, 0.07f), GetPoint(i + 1, 0.07f), GetPoint(i + 1, 0, 0.055f));
        }
        mesh.UsePaint(VehiclePaints.Gunmetal);
        foreach (var hookIndex in new[] { 0, 3 }) mesh.AddBox(GetPoint(hookIndex, 0.03f), new(0.13f, 0.1f, 0.13f));

        Vector3 GetPoint(int i, float y, float z = 0) => new(profile[i].X * length, y, profile[i].Y + z);
    }

    /// <summary>Adds extra armour plates. They are only decoration.</summary>
    private void AddArmourBricks()
    {
        mesh.UsePaint(paints.Secondary);
        foreach (var side in SideSigns) mesh.AddBox(new(side * 0.2f, 0.02f, 0), new(0.35f, 0.1f, 0.31f), taper: 0.88f);
    }

    public void AddSpareTyre(float radius)
    {
        mesh.UsePaint(VehiclePaints.Rubber).AddLathe(default, Vector3.UnitY, 8, new Vector2(0, radius), new(0.12f, radius * 0.94f));
        mesh.UsePaint(paints.Light).AddDisc(new(0, 0.128f, 0), Vector3.UnitY, radius * 0.58f, 8);
        mesh.UsePaint(VehiclePaints.GapColor).AddDisc(new(0, 0.136f, 0), Vector3.UnitY, radius * 0.2f, 5);
    }

    /// <summary>Adds the cooling ribs of the engine.</summary>
    public void AddCoolingRibs()
    {
        mesh.UsePaint(VehiclePaints.Gunmetal.Shade(1.35f));
        for (var i = -1; i <= 1; i++) AddStripe(0, i * 0.12f, new(0.6f, 0.06f));
    }

    /// <summary>Adds a board that crews lay under wheels that are stuck.</summary>
    private void AddBoard(float length)
    {
        mesh.UsePaint(paints.Light).AddBox(new(0, 0.02f, 0), new(length, 0.08f, 0.27f));
        mesh.UsePaint(VehiclePaints.GapColor);
        for (var i = 0; i < 4; i++) mesh.AddDisc(new((i - 1.5f) * length * 0.23f, 0.065f, 0), Vector3.UnitY, 0.075f, 4);
    }

    public void AddMudFlap()
    {
        mesh.UsePaint(paints.Secondary);
        mesh.AddBox(default, new(0.38f, 0.03f, 0.4f));
        mesh.WithTransform(Matrix4x4.CreateTranslation(0, 0.02f, 0), () => AddMark(0.36f));
    }

    /// <summary>Adds the nation's emblem, or bars on large vehicles, which have their emblem on the rocket boxes.</summary>
    public void AddMark(float size)
    {
        if (design.IsLarge) AddBars(0.32f);
        else AddEmblem(size);
    }

    /// <summary>Adds slanted bars, from which players behind the vehicle can tell how wide it is.</summary>
    public void AddBars(float height)
    {
        mesh.UsePaint(EmblemColor);
        foreach (var side in SideSigns) AddStripe(side * 0.11f, 0, new(0.12f, height), slant: height * 0.6f);
    }

    private void AddStripe(float x, float z, Vector2 size, float slant = 0)
    {
        var (halfWidth, halfHeight, halfSlant) = (size.X / 2, size.Y / 2, slant / 2);
        mesh.WithThinParts(
            () => mesh.AddQuad(GetPoint(-halfWidth, 1), GetPoint(-halfWidth, -1), GetPoint(halfWidth, -1), GetPoint(halfWidth, 1)));

        Vector3 GetPoint(float offsetX, int verticalSide) =>
            new(x + offsetX + verticalSide * halfSlant, 0.01f, z + verticalSide * halfHeight);
    }

    /// <summary>Adds the painted emblem of the nation: a leaf, two chevrons or a cog.</summary>
    public void AddEmblem(float size)
    {
        var height = 0.01f;
        mesh.UsePaint(EmblemColor);
        switch (design.Nation)
        {
            case 1:
                AddShape(new(0, 0.5f), new(0.28f, 0.12f), new(0.25f, -0.18f), new(0, -0.42f), new(-0.25f, -0.18f), new(-0.28f, 0.12f));
                mesh.UsePaint(paints.Secondary);
                AddShape(new(0, 0.3f), new(0.03f, -0.5f), new(-0.03f, -0.5f));
                break;
            case 2:
                foreach (var z in new[] { 0.1f, -0.3f })
                    foreach (var side in SideSigns)
                        AddShape(new(0, z + 0.35f), new(side * 0.45f, z), new(side * 0.45f, z - 0.25f), new(0, z + 0.1f));
                break;
            default:
                AddShape(new(0, 0.5f), new(0.5f, 0), new(0, -0.5f), new(-0.5f, 0));
                AddShape(new(0.36f, 0.36f), new(0.36f, -0.36f), new(-0.36f, -0.36f), new(-0.36f, 0.36f));
                mesh.UsePaint(paints.Secondary);
                AddShape(new(0.14f, 0.14f), new(0.14f, -0.14f), new(-0.14f, -0.14f), new(-0.14f, 0.14f));
                break;
        }

        void AddShape(params Vector2[] outline)
        {
            var corners = outline.Select(point => new Vector3(point.X * size, height, point.Y * size)).ToArray();
            if (outline[1].X < 0) Array.Reverse(corners); // puts the points into clockwise order, as seen from outside
            height += 0.005f; // the next shape is painted slightly above this one, to prevent flickering
            mesh.WithThinParts(() =>
            {
                for (var i = 1; i + 1 < corners.Length; i++) mesh.AddTriangle(corners[0], corners[i + 1], corners[i]);
            });
        }
    }
}
