using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>
/// The base class of the builders for each kind of vehicle. It knows the joints of the vehicle, which are the parts that move. Measures are
/// in metres at scale 1, that is, for tier 8.
/// </summary>
internal abstract class VehicleBuilder(VehicleDesign design, bool isLowDetail)
    : ModelBuilder(design, VehiclePaints.GetPaints(design), isLowDetail)
{
    // Indices of the joints that every vehicle has. The gun moves with the turret, and the turret with the body.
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

    /// <summary>Adds everything except luggage, marks and emblems, and sets the pivots of turret and gun, and the cannon's mount.</summary>
    protected abstract void AddParts();

    protected abstract void AddDetails(VehicleSurface surface, SurfaceDetails details);

    public Mesh BuildMesh()
    {
        // tanks need no underside, because players hardly ever see them from below
        Mesh.HasUndersides = Design.Kind != VehicleKind.Tracked;
        AddParts();
        if (!IsLowDetail) Mesh.WithUndersides(AddSurfaceDetails); // some luggage hangs freely or sticks out over an edge
        AmbientOcclusion.Bake(Mesh.Vertices, maxDistance: 1.5f, hasGround: Design.Kind != VehicleKind.Flying);
        // each vertex moves with its joint, so its final position is relative to that
        foreach (ref var vertex in CollectionsMarshal.AsSpan(Mesh.Vertices))
            vertex.Position = (vertex.Position - _joints[vertex.Joint].Pivot) * Design.Scale;
        return Mesh.ToMesh();
    }

    /// <summary>Combines the finished meshes with the joints and measures of this builder.</summary>
    public VehicleShape CreateShape(Mesh mesh, Mesh lowDetailMesh)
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
        var isEngineCovered = Design.Kind is VehicleKind.Tracked or VehicleKind.Wheeled; // with luggage
        if (!isEngineCovered)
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
    /// <param name="pivot">The point about which the part turns. Like the part itself, it is mirrored within mirrored build steps.</param>
    public void AddMovingPart(JointKind kind, Vector3 pivot, Action build, bool isHidden = false)
    {
        var number = 1 + _joints.Count(joint => joint.Kind == kind);
        _joints.Add(new(kind, number, ParentIndex: Mesh.Joint, Vector3.Transform(pivot, Mesh.Transform)) { IsHidden = isHidden });
        Mesh.WithJoint(_joints.Count - 1, build);
    }

    protected void SetPivot(int joint, Vector3 pivot) => _joints[joint] = _joints[joint] with { Pivot = pivot };

    /// <summary>Sets where the cannon is attached, and how large it is.</summary>
    protected void SetMount(Vector3 position, float length, float barrelRadius, float armOffset = 0)
    {
        _mountPosition = position;
        _mount = new(length, barrelRadius, armOffset);
    }

    /// <summary>Adds the ring on which the turret turns, and sets the turret's pivot.</summary>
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
}
