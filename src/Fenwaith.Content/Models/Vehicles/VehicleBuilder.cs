using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>
/// Builds all vehicles from shared parts. Measures are in metres for a vehicle of scale 1 (about tier 8); the finished vehicle is scaled as
/// a whole.
/// </summary>
public sealed partial class VehicleBuilder
{
    /// <summary>Number of road wheels on each side of a tracked vehicle.</summary>
    public const int RoadWheelCount = 5;

    /// <summary>Number of copies of a track's links, one for each step of the track's animation. Only one is visible at a time.</summary>
    public const int LinkPositionCount = 3;

    internal const int TurretJoint = 1, GunJoint = 2;
    private const int BodyJoint = 0;

    private readonly MeshBuilder _mesh = new();
    private readonly VehicleDesign _design;
    private readonly VehiclePaints _paints;
    private readonly List<JointPlan> _joints =
        [new("Body", -1, default), new("Turret", BodyJoint, default), new("Gun", TurretJoint, default)];
    private (Vector3 Centre, Vector3 Size) _engineBox;

    /// <summary>Whether to build the coarse level of detail, which has fewer sides and no small parts.</summary>
    private readonly bool _isLowDetail;

    /// <summary>Number of stripes in the accent colour: one to three, more for higher tiers.</summary>
    private int StripeCount => 1 + _design.Tier / 4;

    private VehicleBuilder(VehicleDesign design, bool isLowDetail, VehiclePaints? paints = null)
    {
        _design = design;
        _paints = paints ?? VehiclePaints.GetPaints(design);
        _isLowDetail = isLowDetail;
        _mesh.HasBevels = !isLowDetail;
    }

    /// <summary>Builds the shape of a design, in both levels of detail.</summary>
    public static VehicleShape BuildShape(VehicleDesign design)
    {
        var detailedBuilder = new VehicleBuilder(design, isLowDetail: false);
        var mesh = detailedBuilder.BuildMesh();
        var lowDetailMesh = new VehicleBuilder(design, isLowDetail: true).BuildMesh();
        var scale = design.Scale;
        return new(mesh, lowDetailMesh, [.. detailedBuilder._joints.Select(joint => joint with { Pivot = joint.Pivot * scale })])
        {
            Armament = detailedBuilder.Armament,
            IsElite = design.IsElite,
            EngineBox = (detailedBuilder._engineBox.Centre * scale, detailedBuilder._engineBox.Size * scale),
            Mount = detailedBuilder._mount * scale,
            MountPosition = detailedBuilder._mountPosition * scale,
            TubeJoint = detailedBuilder._tubeJoint,
            TubePositions = [.. detailedBuilder._tubePositions.Select(tube => tube * scale)],
        };
    }

    private Mesh BuildMesh()
    {
        Action build = _design.Kind switch
        {
            VehicleKind.Tracked => BuildTrackedVehicle,
            VehicleKind.Wheeled => BuildWheeledVehicle,
            VehicleKind.Walking => BuildWalkingRobot,
            VehicleKind.Riding => BuildRidingRobot,
            VehicleKind.Rolling => BuildRollingRobot,
            _ => BuildFlyingVehicle,
        };
        // tanks need no underside, because players hardly ever see them from below
        _mesh.HasUndersides = _design.Kind != VehicleKind.Tracked;
        build();
        if (!_isLowDetail) AddLuggage();
        AmbientOcclusion.Bake(_mesh.Vertices, maxDistance: 1.5f, hasGround: _design.Kind != VehicleKind.Flying);
        var vertices = CollectionsMarshal.AsSpan(_mesh.Vertices);
        foreach (ref var vertex in vertices) vertex.Position = (vertex.Position - _joints[vertex.Joint].Pivot) * _design.Scale;
        return _mesh.ToMesh();
    }

    /// <summary>Adds a moving part. Parts with the same name are numbered, beginning on the right side.</summary>
    private byte AddJoint(string name, int parentIndex, Vector3 pivot)
    {
        var number = 1 + _joints.Count(joint => joint.IsNamed(name));
        _joints.Add(new($"{name}{number}", parentIndex, Vector3.Transform(pivot, _mesh.Transform)));
        return (byte)(_joints.Count - 1);
    }

    private void SetPivot(int joint, Vector3 pivot) => _joints[joint] = _joints[joint] with { Pivot = pivot };

    private int GetSideCount(int fullCount) => _isLowDetail ? Math.Max(5, fullCount / 2) : fullCount;
    private void UseMainPaint() => UsePaint(_paints.Main);
    private void UseSecondaryPaint() => UsePaint(_paints.Secondary);

    private void UsePaint(Color color)
    {
        _mesh.UsePaint(color);
        if (_paints.Trim is { } trim) _mesh.EdgeColor = trim;
    }
}

/// <summary>A moving part, which turns about its pivot and follows its parent. Pivots are in the vehicle's space.</summary>
public readonly record struct JointPlan(string Name, int ParentIndex, Vector3 Pivot)
{
    /// <summary>Whether the part's name is the given one, followed by a number.</summary>
    public bool IsNamed(string name) => Name.StartsWith(name, StringComparison.Ordinal);
}
