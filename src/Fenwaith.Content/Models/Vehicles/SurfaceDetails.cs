namespace Fenwaith.Content;

/// <summary>Builds small parts for the surface of a vehicle. Y points away from the surface, and z up or forwards.</summary>
internal sealed class SurfaceDetails(MeshBuilder mesh, VehicleDesign design, VehiclePaints paints)
{
    /// <summary>The sign of the x coordinate on the right side, and on the left.</summary>
    public static readonly ImmutableArray<int> SideSigns = [1, -1];

    /// <summary>Metres between the surface and what is painted on it. Without a distance, it would flicker.</summary>
    private const float PaintHeight = 0.01f;

    public MeshBuilder Mesh { get; } = mesh;
    public VehiclePaints Paints { get; } = paints;

    /// <summary>Colour of the emblems. It is bright, because the back of a vehicle is often in the shade.</summary>
    private Color EmblemColor => Paints.Trim ?? Paints.Light.Shade(1.2f);

    /// <summary>Adds a strip along x that is bent along a line, which leads forwards and bulges upwards.</summary>
    /// <param name="hasEnds">Whether to close both ends and the underside, so that the strip looks solid.</param>
    public void AddBentStrip(float width, bool hasEnds, SidePoint[] line)
    {
        var last = line.Length - 1;
        if (hasEnds && Mesh.HasUndersides) Mesh.AddQuad(GetLeft(0), GetLeft(last), GetRight(last), GetRight(0));
        for (var i = 0; i < last; i++)
        {
            Mesh.AddQuad(GetLeft(i + 1), GetLeft(i), GetRight(i), GetRight(i + 1));
            if (!hasEnds || i == 0) continue;
            // each end is a fan of triangles around the beginning of the line
            Mesh.AddTriangle(GetRight(0), GetRight(i + 1), GetRight(i));
            Mesh.AddTriangle(GetLeft(0), GetLeft(i), GetLeft(i + 1));
        }

        Vector3 GetLeft(int i) => new(-width / 2, line[i].Y, line[i].Z);
        Vector3 GetRight(int i) => new(width / 2, line[i].Y, line[i].Z);
    }

    public void AddStrap(float length)
    {
        Mesh.UsePaint(Paints.Accent);
        Mesh.WithThinParts(() => Mesh.AddBox(new(0, -0.05f, 0), new(0.07f, 0.12f, length + 0.03f)));
    }

    public void AddSpareTyre(float radius)
    {
        const float width = 0.12f;
        Mesh.UsePaint(VehiclePaints.Rubber)
            .AddLathe(default, Vector3.UnitY, sideCount: 8, new Ring(Distance: 0, Radius: radius), new(width, radius * 0.94f));
        Mesh.UsePaint(Paints.Light).AddDisc(new(0, width + 0.008f, 0), Vector3.UnitY, radius * 0.58f, sideCount: 8);
        Mesh.UsePaint(VehiclePaints.GapColor).AddDisc(new(0, width + 0.016f, 0), Vector3.UnitY, radius * 0.2f, sideCount: 5);
    }

    public void AddCoolingRibs()
    {
        Mesh.UsePaint(VehiclePaints.Gunmetal.Shade(1.35f));
        for (var i = -1; i <= 1; i++) AddStripe(0, i * 0.12f, new(0.6f, 0.06f));
    }

    public void AddMudFlap()
    {
        Mesh.UsePaint(Paints.Secondary).AddBox(default, new(0.38f, 0.03f, 0.4f));
        Mesh.WithTransform(Matrix4x4.CreateTranslation(0, 0.02f, 0), () => AddMark(size: 0.36f));
    }

    /// <summary>Adds the nation's emblem, or bars to large vehicles, whose emblems are on their rocket boxes.</summary>
    public void AddMark(float size)
    {
        if (design.IsLarge) AddBars(height: 0.32f);
        else AddEmblem(size);
    }

    /// <summary>Adds slanted bars, from which players behind the vehicle can tell how wide it is.</summary>
    public void AddBars(float height)
    {
        Mesh.UsePaint(EmblemColor);
        foreach (var side in SideSigns) AddStripe(side * 0.11f, 0, new(0.12f, height), slant: height * 0.6f);
    }

    /// <summary>Adds a painted stripe.</summary>
    /// <param name="slant">Distance along x between the upper and the lower end.</param>
    private void AddStripe(float x, float z, Vector2 size, float slant = 0)
    {
        var (halfWidth, halfHeight, halfSlant) = (size.X / 2, size.Y / 2, slant / 2);
        Mesh.WithThinParts(() => Mesh.AddQuad(
            GetUpperPoint(-halfWidth), GetLowerPoint(-halfWidth), GetLowerPoint(halfWidth), GetUpperPoint(halfWidth)));

        Vector3 GetUpperPoint(float offsetX) => new(x + offsetX + halfSlant, PaintHeight, z + halfHeight);
        Vector3 GetLowerPoint(float offsetX) => new(x + offsetX - halfSlant, PaintHeight, z - halfHeight);
    }

    /// <summary>Adds the nation's emblem. Its shapes are convex, and each is painted on top of the one before.</summary>
    public void AddEmblem(float size)
    {
        var height = PaintHeight;
        foreach (var (outline, isCutOut) in design.Style.Emblem)
        {
            var corners = outline.Select(point => new Vector3(point.X * size, height, point.Y * size)).ToArray();
            Mesh.UsePaint(isCutOut ? Paints.Secondary : EmblemColor);
            Mesh.WithThinParts(() =>
            {
                for (var i = 1; i + 1 < corners.Length; i++) Mesh.AddTriangle(corners[0], corners[i + 1], corners[i]);
            });
            height += 0.005f;
        }
    }
}
