using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>The base class of the builders for each kind of vehicle. Measures are in metres at scale 1, that is, for tier 8.</summary>
internal abstract class VehicleBuilder(VehicleDesign design, bool isLowDetail)
    : ModelBuilder(design, VehiclePaints.GetPaints(design), isLowDetail)
{
    public const int BodyJoint = 0, TurretJoint = 1, GunJoint = 2;

    private readonly List<JointPlan> _joints =
    [
        new(JointKind.Body, Number: 0, ParentIndex: -1, default),
        new(JointKind.Turret, Number: 0, BodyJoint, default),
        new(JointKind.Gun, Number: 0, TurretJoint, default),
    ];
    private EngineRear _engine;
    private GunMount _mount;
    private Vector3 _mountPosition;

    protected RocketBoxes RocketBoxes { get; } = new();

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

    /// <summary>Adds everything except luggage, marks and emblems.</summary>
    protected abstract void AddParts();

    /// <summary>Attaches luggage, marks and emblems to the surface of the finished vehicle.</summary>
    protected abstract void AddDetails(VehicleSurface surface, SurfaceDetails details);

    private Mesh BuildMesh()
    {
        // tanks need no underside, because players hardly ever see them from below
        Mesh.HasUndersides = Design.Kind != VehicleKind.Tracked;
        AddParts();
        if (!IsLowDetail) Mesh.WithUndersides(AddSurfaceDetails); // some luggage hangs freely or sticks out over an edge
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
            EngineBox = new HitBox(_engine.Centre, _engine.Size) * scale,
            Mount = _mount * scale,
            MountPosition = _mountPosition * scale,
            TubeJoint = RocketBoxes.Joint,
            TubePositions = [.. RocketBoxes.TubePositions.Select(tube => tube * scale)],
        };
    }

    private void AddSurfaceDetails()
    {
        // luggage must not stick out far, because shots pass through it
        var surface = new VehicleSurface(Mesh, thicknessFactor: MathF.Min(1, 0.75f / Design.Scale));
        var details = new SurfaceDetails(Mesh, Design, Paints);
        AddDetails(surface, details);
        // tracked and wheeled vehicles have no cooling ribs, because their engine is covered with luggage
        if (Design.Kind is not (VehicleKind.Tracked or VehicleKind.Wheeled))
            surface.AttachPart(_engine.Centre + new Vector3(0, _engine.Size.Y, -0.1f), direction: -Vector3.UnitY, details.AddCoolingRibs);
        if (Design.IsLarge) Mesh.WithJoint(RocketBoxes.Joint, () => AddRocketBoxEmblems(surface, details));
    }

    private void AddRocketBoxEmblems(VehicleSurface surface, SurfaceDetails details)
    {
        var tubes = RocketBoxes.TubePositions;
        var (x, y) = (tubes.Average(static tube => MathF.Abs(tube.X)), tubes.Average(static tube => tube.Y));
        foreach (var side in SurfaceDetails.SideSigns) surface.AttachToBack(side * x, y, () => details.AddEmblem(size: 0.42f));
    }

    /// <summary>Runs build steps for a new part that moves relative to the part that is being built.</summary>
    public void AddMovingPart(JointKind kind, Vector3 pivot, Action build, bool isHidden = false)
    {
        var number = 1 + _joints.Count(joint => joint.Kind == kind);
        _joints.Add(new(kind, number, ParentIndex: Mesh.Joint, Vector3.Transform(pivot, Mesh.Transform)) { IsHidden = isHidden });
        Mesh.WithJoint(_joints.Count - 1, build);
    }

    /// <summary>Sets the point about which the turret or the gun turns.</summary>
    protected void SetPivot(int joint, Vector3 pivot) => _joints[joint] = _joints[joint] with { Pivot = pivot };

    /// <summary>Sets the position and size of the mount for the cannon, which is a separate model.</summary>
    protected void SetMount(Vector3 position, float length, float barrelRadius, float armOffset = 0)
    {
        _mountPosition = position;
        _mount = new(length, barrelRadius, armOffset);
    }

    /// <summary>Adds the dark ring on which a turret or an upper body turns.</summary>
    protected void AddTurretRing(Vector3 pivot, float bottom, float radius, float height, int sideCount = 10)
    {
        SetPivot(TurretJoint, pivot);
        Mesh.WithJoint(TurretJoint, () => Mesh.UsePaint(VehiclePaints.GapColor)
            .AddLathe(pivot with { Y = bottom }, Vector3.UnitY, GetSideCount(sideCount),
                new Ring(Distance: 0, Radius: radius), new(height, radius)));
    }

    protected void AddEngine(Vector3 centre, Vector3 size, int jetCount)
    {
        _engine = new(centre, size, jetCount);
        _engine.AddTo(this);
    }

    protected void AddWheel(Vector3 centre, float radius, float width, JointKind kind = JointKind.Wheel) =>
        AddMovingPart(kind, centre, () => new WheelShape(centre, radius, width).AddTo(this));

    /// <summary>Adds the visible part of an axle, which is too small to be seen from far away.</summary>
    protected void AddHalfAxle(Vector3 position, float length)
    {
        if (!IsLowDetail) Mesh.UsePaint(VehiclePaints.Gunmetal).AddBox(position, new(length, 0.16f, 0.2f));
    }

    protected void AddHatch(Vector3 position, float radius)
    {
        if (IsLowDetail) return;
        UseSecondaryPaint().AddLathe(position, Vector3.UnitY, sideCount: 8, new Ring(0, radius), new(0.07f, radius),
            new(0.11f, radius * 0.78f));
        Mesh.UsePaint(VehiclePaints.Glass).AddBox(position + new Vector3(0, 0.1f, radius * 0.8f), new(radius * 0.9f, 0.08f, 0.08f));
    }

    protected void AddAntenna(Vector3 position, float height)
    {
        if (IsLowDetail) return;
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        Mesh.WithThinParts(() => Mesh.AddLathe(position, new(-0.16f, 1, -0.22f), sideCount: 3,
            new Ring(0, 0.045f), new(0.16f, 0.035f), new(0.17f, 0.016f), new(height, 0.012f)));
    }

    /// <summary>Adds a grille: slats over a dark box, which is sunk deep enough to fit on a round hull too.</summary>
    protected void AddGrille(Vector3 position, Vector3 size, int slatCount)
    {
        Mesh.UsePaint(VehiclePaints.GapColor).AddBox(position, size);
        if (IsLowDetail) return;
        UseSecondaryPaint();
        for (var i = 0; i < slatCount; i++) AddSlat(((i + 0.5f) / slatCount - 0.5f) * size.Z);

        // adds the top of a slat, and its front edge
        void AddSlat(float z)
        {
            const float thickness = 0.05f;
            float halfWidth = size.X / 2, halfLength = size.Z / slatCount * 0.3f, top = size.Y / 2 + 0.03f;
            var (frontZ, rearZ) = (z + halfLength, z - halfLength);
            AddQuad(new(-halfWidth, top, frontZ), new(-halfWidth, top, rearZ), new(halfWidth, top, rearZ), new(halfWidth, top, frontZ));
            AddQuad(new(halfWidth, top, frontZ), new(halfWidth, top - thickness, frontZ), new(-halfWidth, top - thickness, frontZ),
                new(-halfWidth, top, frontZ));
        }

        void AddQuad(Vector3 a, Vector3 b, Vector3 c, Vector3 d) => Mesh.AddQuad(position + a, position + b, position + c, position + d);
    }

    /// <summary>Adds a lamp in the team's colour on a dark bracket. Each vehicle shows at least one lamp in every direction.</summary>
    /// <param name="bracketOffset">Offset from the lamp to the other end of its bracket, along one axis.</param>
    protected void AddSideLamp(Vector3 position, Vector3 size, Vector3 bracketOffset)
    {
        const float margin = 0.05f; // by which the bracket is wider than the lamp
        var (length, axis) = (Vector3.Abs(bracketOffset), Vector3.Abs(Vector3.Normalize(bracketOffset)));
        var bracketSize = size + Vector3.One * margin * (Vector3.One - axis) + length - axis * 0.02f;
        Mesh.UsePaint(VehiclePaints.GapColor);
        if (!IsLowDetail) Mesh.AddBox(position + bracketOffset / 2, bracketSize);
        Mesh.UseTintedGlow().AddBox(position, size);
    }
}

/// <summary>The rear end of the engine with its glowing jets, which sticks out of the back of the hull.</summary>
internal readonly record struct EngineRear(Vector3 Centre, Vector3 Size, int JetCount)
{
    public void AddTo(ModelBuilder model)
    {
        model.Mesh.UsePaint(VehiclePaints.Gunmetal).AddBox(Centre, Size, bevel: 0.05f);
        for (var i = 0; i < JetCount; i++) AddJet(model, Centre + new Vector3(((i + 0.5f) / JetCount - 0.5f) * Size.X, 0, -Size.Z / 2));
    }

    /// <summary>Adds a jet: a dark ring, a glow, and a bright core.</summary>
    private void AddJet(ModelBuilder model, Vector3 position)
    {
        var radius = Math.Min(Size.X / JetCount, Size.Y) * 0.42f;
        if (!model.IsLowDetail) AddDisc(model.Mesh.UsePaint(VehiclePaints.GapColor), distance: 0.004f, radius);
        AddDisc(model.Mesh.UseGlow(VehiclePaints.Ember), distance: 0.008f, discRadius: radius * 0.8f);
        if (!model.IsLowDetail) AddDisc(model.Mesh.UseGlow(VehiclePaints.Headlight), distance: 0.012f, discRadius: radius * 0.4f);

        void AddDisc(MeshBuilder mesh, float distance, float discRadius) =>
            mesh.AddDisc(position - Vector3.UnitZ * distance, -Vector3.UnitZ, discRadius, model.GetSideCount(10));
    }
}
