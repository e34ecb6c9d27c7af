namespace Fenwaith.Content;

/// <summary>The base class of all builders of vehicles, cannons and upgrade parts, with the parts that they share.</summary>
internal abstract class ModelBuilder(VehicleDesign design, VehiclePaints paints, bool isLowDetail)
{
    // Corners of the cross-sections of limbs, in fractions of half their width and depth.
    private static readonly ImmutableArray<Vector2> _square = [new(1, 1), new(1, -1), new(-1, -1), new(-1, 1)];
    private static readonly ImmutableArray<Vector2> _octagon =
        [new(0.6f, 1), new(1, 0.6f), new(1, -0.6f), new(0.6f, -1), new(-0.6f, -1), new(-1, -0.6f), new(-1, 0.6f), new(-0.6f, 1)];

    public MeshBuilder Mesh { get; } = new() { IsDetailed = !isLowDetail };
    public VehicleDesign Design { get; } = design;
    public VehiclePaints Paints { get; } = paints;

    /// <summary>Whether to build the coarse level of detail, which has fewer sides and no small parts.</summary>
    public bool IsLowDetail { get; } = isLowDetail;

    public int StripeCount => 1 + Design.Tier / 4;

    public int GetSideCount(int fullCount) => IsLowDetail ? Math.Max(5, fullCount / 2) : fullCount;
    public MeshBuilder UseMainPaint() => UseTrimmedPaint(Paints.Main);
    public MeshBuilder UseSecondaryPaint() => UseTrimmedPaint(Paints.Secondary);

    /// <summary>Switches to a paint whose edges have the vehicle's trim. For elite vehicles, it is golden.</summary>
    public MeshBuilder UseTrimmedPaint(Color color) => Paints.Trim is { } trim ? Mesh.UsePaintWithEdges(color, trim) : Mesh.UsePaint(color);

    /// <summary>Adds the main body of a hull, turret or cabin in the main paint and in the nation's style.</summary>
    /// <param name="sharpness">How pointed the front is, from 0 (blunt) to 1 (sharp).</param>
    public void AddMainBody(Vector3 centre, Vector3 size, float sharpness)
    {
        Mesh.WithTransform(Matrix4x4.CreateTranslation(centre), () =>
        {
            if (Paints.Trim is { } trimColor && Design.Style.ShoulderLine is { } line)
            {
                AddShoulderLine(line, trimColor, size);
                // the line replaces the golden edges, so that the wide slopes stay dark
                Mesh.UsePaint(Paints.Main, edgeBrightness: 1.3f);
            }
            else UseMainPaint();
            Mesh.AddHull([.. Design.Style.GetHullSections(sharpness, IsLowDetail).Select(section => section.ToMetres(size))]);
        });
    }

    private void AddShoulderLine(ShoulderLine line, Color trimColor, Vector3 hullSize)
    {
        const float width = 0.07f;
        Mesh.UsePaint(trimColor);
        var centre = new Vector3(hullSize.X / 2, line.Height * hullSize.Y, (line.StartZ + line.EndZ) / 2 * hullSize.Z);
        foreach (var side in new[] { -1, 1 })
            Mesh.AddBox(centre with { X = side * centre.X }, new(width, width, (line.EndZ - line.StartZ) * hullSize.Z));
    }

    /// <summary>Adds the vehicle's eye: a slot in a dark frame, lit in the team's colour.</summary>
    public void AddEye(Vector3 position, float width, float height = 0.1f)
    {
        Mesh.UsePaint(VehiclePaints.GapColor).AddBox(position, new(width + 0.12f, height + 0.12f, 0.08f), bevel: 0.02f);
        Mesh.UseTintedGlow().AddBox(position + Vector3.UnitZ * 0.03f, new(width, height, 0.06f));
    }

    public void AddRoofSensor(Vector3 position, float width)
    {
        UseSecondaryPaint().AddBox(position + new Vector3(0, 0.08f, 0), new(width + 0.16f, 0.24f, 0.36f), bevel: 0.04f);
        Mesh.UseTintedGlow().AddBox(position + new Vector3(0, 0.08f, 0.19f), new(width, 0.1f, 0.04f));
    }

    /// <summary>Adds a piece of an arm or a leg between two points, in the current paint.</summary>
    /// <param name="taper">Thickness at the end, relative to the start.</param>
    public void AddLimb(Vector3 start, Vector3 end, float width, float depth, float taper = 0.75f)
    {
        var limbAxis = Vector3.Normalize(end - start);
        // any that isn't parallel to the limb
        var otherAxis = MathF.Abs(limbAxis.Z) > 0.9f ? Vector3.UnitY : Vector3.UnitZ;
        var sideAxis = Vector3.Normalize(Vector3.Cross(limbAxis, otherAxis));
        var (widthOffset, depthOffset) = (sideAxis * width / 2, Vector3.Cross(sideAxis, limbAxis) * depth / 2);
        if (IsLowDetail)
        {
            Mesh.AddLoft([CreateSquare(start, 0.9f), CreateSquare(end, taper)]);
            return;
        }
        Vector3[][] rings =
        [
            CreateOctagon(start, 0.8f),
            CreateOctagon(Vector3.Lerp(start, end, 0.16f), 1),
            CreateOctagon(Vector3.Lerp(start, end, 0.8f), taper),
            CreateOctagon(end, taper * 0.8f),
        ];
        Mesh.AddLoft(rings, isEdge: static (_, side) => side % 2 == 0); // the cut-off corners

        Vector3[] CreateSquare(Vector3 centre, float scale) =>
            [.. _square.Select(corner => centre + (widthOffset * corner.X + depthOffset * corner.Y) * scale)];

        Vector3[] CreateOctagon(Vector3 centre, float scale) =>
            [.. _octagon.Select(corner => centre + widthOffset * scale * corner.X + depthOffset * scale * corner.Y)];
    }

    /// <summary>Adds a round hinge, whose axis runs along x.</summary>
    public void AddKnuckle(Vector3 position, float radius, float width, Color? color = null)
    {
        Mesh.UsePaint(color ?? VehiclePaints.Gunmetal);
        if (IsLowDetail)
        {
            Mesh.AddBox(position, new(width, radius * 1.7f, radius * 1.7f));
            return;
        }
        Mesh.AddLathe(position, Vector3.UnitX, sideCount: 8,
            new Ring(Distance: -width * 0.5f, Radius: radius * 0.7f), new(-width * 0.42f, radius),
            new(width * 0.42f, radius), new(width * 0.5f, radius * 0.7f));
    }
}
