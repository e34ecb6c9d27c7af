using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>
/// The base class of the builders for each kind of vehicle. It keeps the moving parts, and the positions of the engine and the weapons.
/// Measures are in metres for a vehicle of scale 1 (about tier 8); the finished vehicle is scaled as a whole.
/// </summary>
internal abstract class VehicleBuilder(VehicleDesign design, bool isLowDetail)
    : ModelBuilder(design, VehiclePaints.GetPaints(design), isLowDetail)
{
    public const int TurretJoint = 1, GunJoint = 2;
    protected const int BodyJoint = 0;

    private readonly List<JointPlan> _joints =
        [new("Body", -1, default), new("Turret", BodyJoint, default), new("Gun", TurretJoint, default)];
    private readonly List<Vector3> _tubePositions = [];
    private byte _tubeJoint;
    private (Vector3 Centre, Vector3 Size) _engineBox;
    private GunMount _mount;
    private Vector3 _mountPosition;

    /// <summary>Builds the shape of a design, in both levels of detail.</summary>
    public static VehicleShape BuildShape(VehicleDesign design)
    {
        var detailedBuilder = CreateBuilder(design, isLowDetail: false);
        var mesh = detailedBuilder.BuildMesh();
        return detailedBuilder.CreateShape(mesh, CreateBuilder(design, isLowDetail: true).BuildMesh());
    }

    private static VehicleBuilder CreateBuilder(VehicleDesign design, bool isLowDetail) => design.Kind switch
    {
        VehicleKind.Tracked => new TrackedVehicleBuilder(design, isLowDetail),
        VehicleKind.Wheeled => new WheeledVehicleBuilder(design, isLowDetail),
        VehicleKind.Walking => new WalkingRobotBuilder(design, isLowDetail),
        VehicleKind.Riding => new RidingRobotBuilder(design, isLowDetail),
        VehicleKind.Rolling => new RollingRobotBuilder(design, isLowDetail),
        _ => new FlyingVehicleBuilder(design, isLowDetail),
    };

    /// <summary>Adds everything except luggage.</summary>
    protected abstract void AddParts();

    /// <summary>Attaches luggage, marks and emblems to the finished vehicle, following its body unless another joint is chosen.</summary>
    protected abstract void AddLuggage(LuggageBuilder luggage);

    private Mesh BuildMesh()
    {
        // tanks need no underside, because players hardly ever see them from below
        Mesh.HasUndersides = Design.Kind != VehicleKind.Tracked;
        AddParts();
        if (!IsLowDetail) AddDecoration();
        AmbientOcclusion.Bake(Mesh.Vertices, maxDistance: 1.5f, hasGround: Design.Kind != VehicleKind.Flying);
        foreach (ref var vertex in CollectionsMarshal.AsSpan(Mesh.Vertices))
            vertex.Position = (vertex.Position - _joints[vertex.Joint].Pivot) * Design.Scale;
        return Mesh.ToMesh();
    }

    private VehicleShape CreateShape(Mesh mesh, Mesh lowDetailMesh)
    {
        var scale = Design.Scale;
        return new(mesh, lowDetailMesh, [.. _joints.Select(joint => joint with { Pivot = joint.Pivot * scale })])
        {
            Armament = Design.Armament,
            IsElite = Design.IsElite,
            EngineBox = (_engineBox.Centre * scale, _engineBox.Size * scale),
            Mount = _mount * scale,
            MountPosition = _mountPosition * scale,
            TubeJoint = _tubeJoint,
            TubePositions = [.. _tubePositions.Select(tube => tube * scale)],
        };
    }

    private void AddDecoration()
    {
        var luggage = new LuggageBuilder(Mesh, Design, Paints);
        Mesh.HasUndersides = true; // luggage needs undersides, because some of it hangs freely or sticks out over an edge
        Mesh.Joint = BodyJoint;
        AddLuggage(luggage);
        // tracked and wheeled vehicles have no cooling ribs, because their engine is covered with luggage
        if (Design.Kind is not (VehicleKind.Tracked or VehicleKind.Wheeled))
        {
            Mesh.Joint = BodyJoint;
            luggage.AttachPart(_engineBox.Centre + new Vector3(0, _engineBox.Size.Y, -0.1f), -Vector3.UnitY, luggage.AddCoolingRibs);
        }
        if (!Design.IsLarge) return;
        Mesh.Joint = _tubeJoint;
        var (x, y) = (_tubePositions.Average(static tube => MathF.Abs(tube.X)), _tubePositions.Average(static tube => tube.Y));
        foreach (var side in LuggageBuilder.SideSigns) // emblems on the backs of the rocket boxes
            luggage.AttachToBack(side * x, y, () => luggage.AddEmblem(0.42f));
    }

    /// <summary>Adds a moving part. Parts with the same name are numbered, beginning on the right side.</summary>
    protected byte AddJoint(string name, int parentIndex, Vector3 pivot)
    {
        var number = 1 + _joints.Count(joint => joint.IsNamed(name));
        _joints.Add(new($"{name}{number}", parentIndex, Vector3.Transform(pivot, Mesh.Transform)));
        return (byte)(_joints.Count - 1);
    }

    protected void SetPivot(int joint, Vector3 pivot) => _joints[joint] = _joints[joint] with { Pivot = pivot };

    /// <summary>Sets the position and size of the mount for the cannon, which is a separate model.</summary>
    protected void SetMount(Vector3 position, float length, float calibre, float armOffset = 0)
    {
        _mountPosition = position;
        _mount = new(length, calibre, armOffset);
    }

    /// <summary>Adds the dark ring on which a turret or an upper body turns. All parts that follow turn with it.</summary>
    protected void AddTurretRing(Vector3 pivot, float bottom, float radius, float height, int sideCount = 10)
    {
        Mesh.Joint = TurretJoint;
        SetPivot(TurretJoint, pivot);
        Mesh.UsePaint(VehiclePaints.GapColor).AddLathe(pivot with { Y = bottom }, Vector3.UnitY, GetSideCount(sideCount),
            new Vector2(0, radius), new(height, radius));
    }

    /// <summary>
    /// Adds the rear end of the engine with its glowing jets. It sticks out of the back of the hull, so most shots that hit it come from
    /// behind.
    /// </summary>
    protected void AddEngine(Vector3 centre, Vector3 size, int jetCount)
    {
        _engineBox = (centre, size);
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        Mesh.AddBox(centre, size, 0.05f);
        var radius = Math.Min(size.X / jetCount, size.Y) * 0.42f;
        for (var i = 0; i < jetCount; i++)
        {
            var jetPosition = centre + new Vector3(((i + 0.5f) / jetCount - 0.5f) * size.X, 0, -size.Z / 2);
            if (!IsLowDetail) AddDisc(Mesh.UsePaint(VehiclePaints.GapColor), 0.004f, radius);
            AddDisc(Mesh.UseGlow(VehiclePaints.Ember), 0.008f, radius * 0.8f);
            if (!IsLowDetail) AddDisc(Mesh.UseGlow(VehiclePaints.Headlight), 0.012f, radius * 0.4f);

            void AddDisc(MeshBuilder mesh, float distance, float discRadius) =>
                mesh.AddDisc(jetPosition - Vector3.UnitZ * distance, -Vector3.UnitZ, discRadius, GetSideCount(10));
        }
    }

    /// <summary>Adds a box of rocket tubes, which is open at the front. Vehicles with only one box carry it on the left.</summary>
    /// <param name="bracketOffset">Offset from the box to the end of its bracket. The largest boxes touch the hull and need none.</param>
    protected void AddRocketBox(Vector3 centre, float size, Vector3 bracketOffset = default)
    {
        var armament = Design.Armament;
        if (armament.BoxCount == 1 && !Mesh.IsMirrored) return;
        var cellSize = size / 3;
        var boxSize = new Vector3(armament.ColumnCount * cellSize + 0.1f, armament.RowCount * cellSize + 0.1f, size * 1.7f);
        if (bracketOffset != default && armament.TubesPerBox < 9)
            Mesh.UsePaint(VehiclePaints.Gunmetal).AddBox(
                centre + bracketOffset / 2, Vector3.Max(Vector3.Abs(bracketOffset), new(0.18f, 0.16f, boxSize.Z * 0.4f)));
        UseSecondaryPaint().AddBox(centre, boxSize, 0.04f);
        Mesh.UsePaint(Paints.Accent)
            .AddBox(centre + new Vector3(0, 0, -boxSize.Z * 0.18f), new(boxSize.X + 0.03f, boxSize.Y + 0.03f, 0.09f));
        _tubeJoint = Mesh.Joint;
        for (var i = 0; i < armament.TubesPerBox; i++)
            AddTube(centre + new Vector3(armament.GetTubeCell(i) * cellSize, boxSize.Z / 2), cellSize);
    }

    private void AddTube(Vector3 position, float cellSize)
    {
        _tubePositions.Add(Vector3.Transform(position, Mesh.Transform));
        if (IsLowDetail) return;
        Mesh.UsePaint(VehiclePaints.GapColor).AddDisc(position + Vector3.UnitZ * 0.006f, Vector3.UnitZ, cellSize * 0.44f, 6);
        Mesh.UsePaint(Paints.Light).AddDisc(position + Vector3.UnitZ * 0.012f, Vector3.UnitZ, cellSize * 0.2f, 4);
    }

    /// <summary>Adds a tyre with a coloured hub, which turns about its own joint.</summary>
    protected void AddWheel(Vector3 centre, float radius, float width, string name = "Wheel")
    {
        var previousJoint = Mesh.Joint;
        Mesh.Joint = AddJoint(name, BodyJoint, centre);
        if (IsLowDetail) AddSimpleWheel(centre, radius, width);
        else AddDetailedWheel(centre, radius, width);
        Mesh.Joint = previousJoint;
    }

    private void AddSimpleWheel(Vector3 centre, float radius, float width)
    {
        Mesh.UsePaint(VehiclePaints.Rubber)
            .AddLathe(centre, Vector3.UnitX, 8, new Vector2(-width / 2, radius), new(width / 2, radius));
        Mesh.UsePaint(Paints.Light).AddDisc(centre + Vector3.UnitX * (width / 2 + 0.02f), Vector3.UnitX, radius * 0.58f, 8);
    }

    private void AddDetailedWheel(Vector3 centre, float radius, float width)
    {
        const int holeCount = 5;
        Mesh.UsePaint(VehiclePaints.Rubber).AddLathe(centre, Vector3.UnitX, 12,
            i => i switch { 0 => null, 1 => VehiclePaints.Gunmetal, 2 => VehiclePaints.GapColor, _ => Paints.Light },
            new(-width / 2, radius),
            new(width * 0.34f, radius),
            new(width / 2, radius * 0.82f),
            new(width * 0.47f, radius * 0.6f),
            new(width * 0.36f, radius * 0.54f),
            new(width * 0.52f, radius * 0.2f));
        Mesh.UsePaint(VehiclePaints.GapColor);
        for (var i = 0; i < holeCount; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / holeCount);
            Mesh.AddDisc(centre + new Vector3(width * 0.46f, cos * radius * 0.4f, sin * radius * 0.4f), Vector3.UnitX, radius * 0.08f, 4);
        }
    }

    /// <summary>Adds the visible part of an axle, which is too small to be seen from far away.</summary>
    protected void AddHalfAxle(Vector3 position, float length)
    {
        if (!IsLowDetail) Mesh.UsePaint(VehiclePaints.Gunmetal).AddBox(position, new(length, 0.16f, 0.2f));
    }

    protected void AddHatch(Vector3 position, float radius)
    {
        if (IsLowDetail) return;
        UseSecondaryPaint().AddLathe(position, Vector3.UnitY, 8, new Vector2(0, radius), new(0.07f, radius), new(0.11f, radius * 0.78f));
        Mesh.UsePaint(VehiclePaints.Glass).AddBox(position + new Vector3(0, 0.1f, radius * 0.8f), new(radius * 0.9f, 0.08f, 0.08f));
    }

    protected void AddAntenna(Vector3 position, float height)
    {
        if (IsLowDetail) return;
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        Mesh.WithThinParts(() => Mesh.AddLathe(position, new(-0.16f, 1, -0.22f), 3,
            new Vector2(0, 0.045f), new(0.16f, 0.035f), new(0.17f, 0.016f), new(height, 0.012f)));
    }

    /// <summary>Adds a grille: slats over a dark box, which is sunk deep enough to fit on a round hull too.</summary>
    protected void AddGrille(Vector3 position, Vector3 size, int slatCount)
    {
        Mesh.UsePaint(VehiclePaints.GapColor);
        Mesh.AddBox(position, size);
        if (IsLowDetail) return;
        UseSecondaryPaint();
        for (var i = 0; i < slatCount; i++)
        {
            float z = ((i + 0.5f) / slatCount - 0.5f) * size.Z, halfSlat = size.Z / slatCount * 0.3f;
            float halfWidth = size.X / 2, y = size.Y / 2 + 0.03f;
            Mesh.AddQuad(GetPoint(-halfWidth, y, halfSlat), GetPoint(-halfWidth, y, -halfSlat), GetPoint(halfWidth, y, -halfSlat),
                GetPoint(halfWidth, y, halfSlat));
            Mesh.AddQuad(GetPoint(halfWidth, y, halfSlat), GetPoint(halfWidth, y - 0.05f, halfSlat),
                GetPoint(-halfWidth, y - 0.05f, halfSlat), GetPoint(-halfWidth, y, halfSlat));

            Vector3 GetPoint(float x, float pointY, float offsetZ) => position + new Vector3(x, pointY, z + offsetZ);
        }
    }

    /// <summary>
    /// Adds a light strip in the team's colour on a dark bracket. Each vehicle shows at least one light strip in every direction.
    /// </summary>
    /// <param name="bracketOffset">Offset from the light strip to the other end of its bracket.</param>
    protected void AddSideLamp(Vector3 position, Vector3 size, Vector3 bracketOffset)
    {
        var margin = Vector3.One * 0.05f;
        var axis = Vector3.Abs(Vector3.Normalize(bracketOffset));
        Mesh.UsePaint(VehiclePaints.GapColor);
        if (!IsLowDetail)
            Mesh.AddBox(position + bracketOffset / 2, size + margin * (Vector3.One - axis) + Vector3.Abs(bracketOffset) - axis * 0.02f);
        Mesh.UseTintedGlow().AddBox(position, size);
    }
}
